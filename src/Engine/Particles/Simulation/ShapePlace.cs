using System.Numerics;

namespace Engine.Particles;

/// <summary>Where a new particle begins, which way it flies, and the colour that the place gives it.</summary>
internal readonly record struct ShapePlace(Vector3 Position, Vector3 Direction, Color Color);
