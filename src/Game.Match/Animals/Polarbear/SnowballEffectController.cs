using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Passive of the polar bear: each hit makes it faster, until it has hit no player for a while.</summary>
public sealed partial class SnowballEffectController : GameNetworkBehaviour, IAttacker
{
    /// <summary>Hits within this time count as one, since the bullets of one shot arrive close together.</summary>
    private const float SecondsBetweenHits = 0.4f;

    /// <summary>Status that makes the polar bear faster by one tier per hit.</summary>
    [Field] private StatusBehaviour _status = null!;

    [Field] private int _mostStacks = 3;

    /// <summary>Seconds for which the extra speed lasts after the last hit.</summary>
    [Field] private float _duration = 5;

    private StatusSystem _statuses = null!;
    private int _stacks;
    private int _nextTick;

    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (!IsServer || Tick < _nextTick || data.IsFromMinion || data.FinalDamage <= 0
            || !data.ObjectReceivingDamage.Exists() || !data.ObjectReceivingDamage.GetComponent<PlayerController>().Exists())
            return;

        _nextTick = Tick + ToTicksFromSeconds(SecondsBetweenHits);
        if (!_statuses.HasBehaviourActive(_status.BehaviourKey))
            _stacks = 0;

        var more = _stacks < _mostStacks ? 1 : 0;
        _stacks += more;
        _statuses.Apply(
            _status, ToTicksFromSeconds(_duration), NetId, new Dictionary<string, float> { [StatusAttributes.Value] = more, [StatusAttributes.AttackerId] = NetId }, EffectType.None);
    }

    protected override void AwakeCallback() => _statuses = GetComponent<StatusSystem>()!;
}
