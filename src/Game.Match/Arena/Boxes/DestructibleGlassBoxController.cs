using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>A pane of glass in the arena that shots can break.</summary>
[Spawned]
[Reusable]
public sealed partial class DestructibleGlassBoxController : BreakableBoxController
{
    protected override float SecondsInPieces => 4;
}
