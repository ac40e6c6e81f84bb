using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown spear to players.</summary>
[Shows<FocusThrowController>(FadingSeconds = 1)]
public sealed partial class FocusThrowRendererController : BaseRendererController<ThrownRenderer>, ITimeBomb
{
    [Dependency] private partial GameCore Core { get; }

    private FocusThrowController _spear = null!;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void OnExplode()
    {
        if (Renderer.Exists())
            Renderer.Strike();
    }

    protected override void AwakeCallback()
    {
        _spear = GetComponent<FocusThrowController>()!;
        _spear.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<ThrownRenderer>("FocusThrowRenderer");
        var spear = _spear.Properties;
        var target = Transform.Position;
        Renderer.Setup(
            new Vector2(spear.Origin.X, spear.Origin.Z), new Vector2(target.X, target.Z), spear.MinRadius, spear.SpawnTick, spear.SpawnTick + spear.DamageDelayTicks);
    }
}
