/*
 * Waits for the rain's controller to start, then hands its properties to the base renderer, with
 * all times derived from ticks.
 */
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows the arrow that flies up, the place where it comes down, and the rain.</summary>
[Shows<ArrowRainController>(FadingSeconds = 1)]
[Reusable]
public sealed partial class ArrowRainRendererController : ThrownRendererController
{
    private ArrowRainController _rain = null!;

    protected override bool IsUnique => _rain.Properties.Rarity == SkillRarity.Unique;

    /// <summary>
    /// The cast keeps the fraction: at 30 ticks per second, 42 ticks would give 1.4 and not 1.
    /// </summary>
    protected override float SecondsOfStrike => _rain.Properties.DurationInTicks / (float)GameConstants.TicksPerSecond;

    public override void OnExplode()
    {
        base.OnExplode();
        AttackSound.Play(_rain.Properties.PlayerNetId, _rain.Properties.Category, SoundType.SkillActivate, SceneObject);
    }

    protected override void AwakeCallback()
    {
        _rain = GetComponent<ArrowRainController>()!;
        _rain.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var rain = _rain.Properties;
        // The controller is created at the landing place, so its own position is the target, and
        // the flight starts from Origin.
        var target = Transform.Position.ToVector2();
        // The flight lasts from the spawn tick until the landing delay is over.
        Show("ArrowRainRenderer", rain.PlayerNetId, rain.Origin.ToVector2(), target, target, rain.Radius, rain.SpawnTick, rain.SpawnTick + rain.LandingDelayInTicks, rain.Damage);
    }
}
