/*
 * Slows players who touch the trail of a sliding penguin, on the server and only while the
 * instinct is enabled. The start of a skill empties the trail; during the slide, each fixed update
 * lets it follow the penguin and tests the surroundings of each place in it. Slow affects a player
 * who was hit and notes when that ends, so that overlapping places and later ticks do not apply it
 * again too early.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the penguin: it leaves an icy wind behind while it slides, which slows enemies.</summary>
public sealed partial class IceWindPrimalInstinct : PrimalInstinct, IGameFixedUpdateObserver, IActiveSkillProgress
{
    [Field] private float _iceWindLength = 9;
    [Field] private float _iceWindWidth = 1.8f;
    [Field] private int _slowTier = -15;
    [Field] private float _slowDurationInSeconds = 1.5f;

    /// <summary>
    /// Maps a victim's net id to the first tick in which it can be slowed again. It is kept from
    /// one slide to the next.
    /// </summary>
    private readonly Dictionary<uint, int> _slowUntil = [];
    private GroundTrail _wind = null!;
    private HitController _hits = null!;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (!IsEnabled || !IsServer)
            return;

        // Without this, places left from the previous slide could still slow players.
        _wind.Clear();
        RpcStartEffect();
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
        if (IsEnabled && IsServer)
            RpcEndEffect();
    }

    public void FixedUpdateLoop()
    {
        // Follow stands last so that the trail moves only during a slide; if it returns false,
        // this tick tests no hits.
        if (!IsServer || !IsEnabled || GetComponent<SlideNetworkController>() is not { IsSliding: true } || !_wind.Follow(Transform.Position))
            return;

        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        foreach (var place in _wind)
        {
            var count = _hits.CheckHitColliders(_iceWindWidth / 2, NetId, Tick, 0, reduceHitRadiusOnObstacle: false, place);
            for (var i = 0; i < count; i++)
                Slow(_hits.HittingInfo[i].HitCollider.SceneObject);
        }
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        // The second argument is the length in whole widths: 9 / 1.8 = 5 with the default values.
        _wind = new GroundTrail(_iceWindWidth, (int)(_iceWindLength / _iceWindWidth));
    }

    protected override void Describe(IPrimalRenderer shown) => shown.EffectSetting(new WindConfig(_iceWindWidth, _iceWindLength));

    private void Slow(SceneObject target)
    {
        if (target.GetComponent<HealthController>() is not { Invincible: false } victim || Tick < _slowUntil.GetValueOrDefault(victim.NetId))
            return;

        var ticks = ToTicksFromSeconds(_slowDurationInSeconds);
        // The tick is noted only if the effect was applied, so a failed attempt is repeated at the
        // next hit. With 30 ticks from tick 200, the victim can be slowed again in tick 230.
        if (Affect(target, SlowDown, _slowTier, ticks, EffectType.PenguinPrimalSlow) != null)
            _slowUntil[victim.NetId] = Tick + ticks;
    }
}
