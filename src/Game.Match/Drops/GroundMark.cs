using Engine.Rendering;

namespace Game.Match.Drops;

/// <summary>A flat picture on the ground, one unit wide, that its material draws.</summary>
public sealed partial class GroundMark : MeshRenderer
{
    public GroundMark() => Shadows = ShadowCasting.Off;

    protected override void Awake()
    {
        Mesh = Runtime.Current.Get<Shared>().Square;
        base.Awake();
    }

    private sealed class Shared
    {
        public Mesh Square { get; } = MeshShapes.Ground(1, 1);
    }
}
