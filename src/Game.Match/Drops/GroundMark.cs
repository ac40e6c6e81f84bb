using Engine.Rendering;

namespace Game.Match.Drops;

/// <summary>A flat square on the ground, one unit wide. Its material draws the picture.</summary>
public sealed partial class GroundMark : MeshRenderer
{
    [Dependency] private partial Shared Kept { get; }

    public GroundMark() => Shadows = ShadowCasting.Off;

    protected override void Awake()
    {
        Mesh = Kept.Square;
        base.Awake();
    }

    private sealed class Shared
    {
        public Mesh Square { get; } = MeshShapes.Ground(1, 1);
    }
}
