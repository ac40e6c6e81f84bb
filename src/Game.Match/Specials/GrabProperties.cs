using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Specials;

/// <summary>The position of a claw, and the body that it holds; null for none.</summary>
public readonly record struct GrabProperties(MovementController? TargetMovementController, Vector3 ClawPosition);
