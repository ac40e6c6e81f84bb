namespace Game.Match.Health;

/// <summary>Counts how often each attack has hit its object, so that one attack counts once where it should.</summary>
/// <remarks>Put it behind the components that ask it: a hit counts once they have seen it.</remarks>
[Reusable]
public sealed partial class AttackReceiverController : Behaviour, IHit
{
    private const int Uncounted = -1;

    /// <summary>Of how many attacks it remembers the hits at least; an old attack hits nobody any more.</summary>
    private const int LeastRemembered = 64;

    private Dictionary<int, int> _attacksIds = new(LeastRemembered);
    private Dictionary<int, int> _olderAttacks = new(LeastRemembered);

    public void OnReceiveHit(HitData hit)
    {
        if (hit.HitId != Uncounted)
            IncreaseAttackCounter(hit.HitId);
    }

    public void IncreaseAttackCounter(int attackId)
    {
        var count = QuantityOfAttacksReceived(attackId) + 1;
        if (_attacksIds.Count >= LeastRemembered)
        {
            (_attacksIds, _olderAttacks) = (_olderAttacks, _attacksIds);
            _attacksIds.Clear();
        }

        _attacksIds[attackId] = count;
    }

    public int QuantityOfAttacksReceived(int attackId) => _attacksIds.TryGetValue(attackId, out var count) ? count : _olderAttacks.GetValueOrDefault(attackId);

    public bool AlreadyReceivedAttack(int attackId) => QuantityOfAttacksReceived(attackId) > 0;
}
