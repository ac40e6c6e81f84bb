using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Passive of the panda: after a hit it reels for a moment, which makes it faster and harder to hit.</summary>
public sealed partial class DrunkenMasterController : GameNetworkBehaviour
{
    /// <summary>Milliseconds for which the panda reels.</summary>
    [Field] private int _duration = 1800;

    /// <summary>Milliseconds from one activation to the next.</summary>
    [Field] private int _cooldown = 6000;

    [Field] private int _speedTier = 6;
    [Field] private StatusBehaviour _speedUpBehaviour = null!;

    private Dictionary<string, float>? _speed;
    private int _nextAvailableTick;

    protected override void StartServerCallback() => GetComponent<HealthController>()!.OnTookDamage += Reel;

    private void Reel(int damage, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (damage <= 0 || !attacker.Exists() || attacker == SceneObject || Tick < _nextAvailableTick || GetComponent<HealthController>() is not { } health || health.IsDead())
            return;

        _nextAvailableTick = Tick + ToTicks(_cooldown);
        GetComponent<DrunkController>()!.Activate(ToTicks(_duration));
        GetComponent<StatusSystem>()!.Apply(_speedUpBehaviour, ToTicks(_duration), NetId, _speed ??= StatusAttributes.Of(_speedTier), EffectType.MiniPrimalSpeed);
    }
}
