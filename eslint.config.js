import tseslint from 'typescript-eslint';

export default tseslint.config(
  { ignores: ['dist/', 'tmp/', 'node_modules/', '.angular/', 'public/'] },
  { files: ['**/*.ts'], extends: [tseslint.configs.recommended] },
);
