namespace Game.Match.Health;

/// <summary>Counts how often each attack has hit its object, so that one attack counts once where it should.</summary>
/// <remarks>Put it behind the components that ask it: a hit counts once they have seen it.</remarks>
[Reusable]
public sealed partial class AttackReceiverController : Behaviour, IHit
{
    private const int Uncounted = -1;

    private readonly Dictionary<int, int> _attacksIds = [];

    public void OnReceiveHit(HitData hit)
    {
        if (hit.HitId != Uncounted)
            IncreaseAttackCounter(hit.HitId);
    }

    public void IncreaseAttackCounter(int attackId) => _attacksIds[attackId] = QuantityOfAttacksReceived(attackId) + 1;

    public int QuantityOfAttacksReceived(int attackId) => _attacksIds.GetValueOrDefault(attackId);

    public bool AlreadyReceivedAttack(int attackId) => QuantityOfAttacksReceived(attackId) > 0;
}
