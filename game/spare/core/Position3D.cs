namespace Parlour;

/// <summary>A place in space.</summary>
public readonly record struct Position3D(float x, float y, float z);
