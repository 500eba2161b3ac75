namespace Parlour;

/// <summary>How a search for a level's answer came out. Boards that someone drew by hand can have more ways than can be tried.</summary>
public enum SearchEnd { Found, Impossible, GaveUp }
