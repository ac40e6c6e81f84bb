using System.Numerics;

namespace Engine.Input;

/// <summary>A change of one finger that waits for its frame.</summary>
internal readonly record struct TouchEvent(int Id, TouchPhase Phase, Vector2 Position, float Pressure);
