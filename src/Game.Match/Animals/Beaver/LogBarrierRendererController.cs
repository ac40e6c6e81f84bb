using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Shows the state of a log, hits on it and the progress of eating it.</summary>
[Shows<LogBarrierController>(FadingSeconds = 1)]
public sealed partial class LogBarrierRendererController : BaseRendererController<LogBarrierRenderer>, IHealth, IPickupRenderer, ILogBarrierObserver, ICriticalHit
{
    [Dependency] private partial GameCore Core { get; }

    private const float FireEffectDuration = 1;

    private HealthController _health = null!;
    private LogBarrierController _log = null!;
    private Tween _fireEnd;

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!Renderer.Exists() || _health.IsDead())
            return;

        Renderer.OnHit();
        if (!origin.IsArenaFire())
            return;

        // The log burns on until it has not been set on fire for some time.
        if (_fireEnd.IsAlive)
            _fireEnd.Kill();
        else
            Renderer.StartFireEffect();

        _fireEnd = Tween.After(FireEffectDuration, Extinguish).For(this);
    }

    void IHealth.OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (Renderer.Exists())
            Renderer.PlayDestroy();
    }

    public void OnStartPickup(bool fullConsumables, float percentage)
    {
        if (Renderer.Exists())
            Renderer.ShowCircleLoading(GameCore.Config.SkillsConfig.GetRarityColor(SkillRarity.None), percentage);
    }

    public void OnStopPickup()
    {
        if (Renderer.Exists())
            Renderer.HideCircleLoading();
    }

    public void OnChangeForm(LogBarrierState state)
    {
        if (!Renderer.Exists())
            return;

        if (state == LogBarrierState.Barrier)
            Renderer.PlayExplosion();

        Renderer.Show(state);
    }

    public void PlayCriticalHitEffect()
    {
        if (Renderer.Exists())
            Renderer.PlayCriticalHitEffect();
    }

    public override void DestroyRenderer()
    {
        Core.SceneObjectFactory.Destroy(nameof(LogBarrierRenderer), Renderer);
        Renderer = null;
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>()!;
        _log = GetComponent<LogBarrierController>()!;
        _log.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<LogBarrierRenderer>();
        Renderer.Show(_log.State);
        if (GetComponent<CounterController>() is { IsArmed: true })
            Renderer.EffectStarted();
    }

    private void Extinguish()
    {
        if (Renderer.Exists())
            Renderer.StopFireEffect();
    }
}
