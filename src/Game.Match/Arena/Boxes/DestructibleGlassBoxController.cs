using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>A pane of the arena that shots break.</summary>
[Spawned]
[Reusable]
public sealed partial class DestructibleGlassBoxController : BreakableBoxController
{
    protected override float SecondsInPieces => 4;
}
