export const ADD_CASH = 'add-cash';
export const TIP_BOX = 'tip-box';
