using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown bomb to players.</summary>
[Shows<TimeBombInflictDamageController>(FadingSeconds = 1)]
public sealed partial class TimeBombRendererController : BaseRendererController<ThrownRenderer>, ITimeBomb
{
    [Dependency] private partial GameCore Core { get; }

    private TimeBombInflictDamageController _bomb = null!;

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
        _bomb = GetComponent<TimeBombInflictDamageController>()!;
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<ThrownRenderer>("TimeBombRenderer");
        var bomb = _bomb.TimeBombProperties;
        Renderer.Setup(bomb.Origin, bomb.Target, bomb.Radius, bomb.SpawnTick, bomb.ExplosionTick);
    }
}
