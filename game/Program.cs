/*
 * Runs the game and exits with its code: 1 for trouble, 2 for unusable arguments.
 */
using Parlour;

return Start.Run(args);
