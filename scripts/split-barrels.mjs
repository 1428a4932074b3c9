// The bundler counts everything that a package's index file exports as needed wherever one of it is. Ionic and its
// icons come through such files, so the first screen would load what any screen uses. This gives every importing file
// an index of its own that holds only the names which that file imports.
import { readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import * as icons from 'ionicons/icons';

const { exports } = JSON.parse(readFileSync(new URL('../node_modules/@ionic/angular/package.json', import.meta.url), 'utf8'));

/** IonButton: "@ionic/angular/ion-button", provideIonicAngular: "@ionic/angular/provide". */
function exportFromIonic(name) {
  const part = name.startsWith('provide') ? 'provide' : name.replace(/(?!^)[A-Z]/g, '-$&').toLowerCase();
  const home = `./${part}` in exports ? `@ionic/angular/${part}` : '@ionic/core/components';
  return `export { ${name} } from '${home}';`;
}

const INDEXES = {
  '@ionic/angular': exportFromIonic,
  'ionicons/icons': (name) => `export const ${name} = ${JSON.stringify(icons[name])};`,
};

function importedNames(file, index) {
  const imports = readFileSync(file, 'utf8').matchAll(/import\s*\{([^}]*)\}\s*from\s*['"]([^'"]+)['"]/g);
  return [...imports]
    .filter(([, , source]) => source === index)
    .flatMap(([, names]) => names.split(','))
    .map((name) => name.trim().split(/\s+as\s+/)[0])
    .filter((name) => name && !name.startsWith('type '));
}

export default {
  name: 'split-barrels',
  setup(build) {
    build.onResolve({ filter: /^(@ionic\/angular|ionicons\/icons)$/ }, ({ path, importer, kind }) =>
      kind === 'import-statement' && importer.endsWith('.ts')
        ? { path: `${importer}?${path}`, namespace: 'split-barrels', sideEffects: false, pluginData: { importer, index: path } }
        : undefined,
    );
    build.onLoad({ filter: /.*/, namespace: 'split-barrels' }, ({ pluginData: { importer, index } }) => ({
      contents: importedNames(importer, index).map(INDEXES[index]).join('\n'),
      resolveDir: dirname(importer),
      watchFiles: [importer],
    }));
  },
};
