using System.Numerics;
using Game.Match.Core;

namespace Game.Match.Characters;

/// <summary>Where a claw is, and whom it holds, if anybody.</summary>
public readonly record struct GrabProperties(MovementController? TargetMovementController, Vector3 ClawPosition);
