using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows players an arrow that goes up, where it comes down, and the rain.</summary>
[Shows<ArrowRainController>(FadingSeconds = 1)]
public sealed partial class ArrowRainRendererController : BaseRendererController<ThrownRenderer>, ITimeBomb
{
    [Dependency] private partial GameCore Core { get; }

    private ArrowRainController _rain = null!;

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
        _rain = GetComponent<ArrowRainController>()!;
        _rain.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<ThrownRenderer>("ArrowRainRenderer");
        var rain = _rain.Properties;
        var target = Transform.Position;
        Renderer.Setup(
            new Vector2(rain.Origin.X, rain.Origin.Z), new Vector2(target.X, target.Z), rain.Radius, rain.SpawnTick, rain.SpawnTick + rain.LandingDelayInTicks);
    }
}
