namespace Game.Match.Health;

/// <summary>Counts the hits of each attack on its object, so that one attack can do its damage only once.</summary>
/// <remarks>Must stand behind the components that ask it, as they have to see a hit before it is counted.</remarks>
[Reusable]
public sealed partial class AttackReceiverController : Behaviour, IHit
{
    private const int Uncounted = -1;

    /// <summary>Number of attacks to remember. An attack is over long before this number of later attacks has hit.</summary>
    private const int MostAttacks = 64;

    private readonly List<(int Id, int Hits)> _attacks = [];
    private int _oldest;

    public void OnReceiveHit(HitData hit)
    {
        if (hit.HitId != Uncounted)
            IncreaseAttackCounter(hit.HitId);
    }

    public void IncreaseAttackCounter(int attackId)
    {
        if (Find(attackId) is >= 0 and var known)
        {
            _attacks[known] = (attackId, _attacks[known].Hits + 1);
        }
        else if (_attacks.Count < MostAttacks)
        {
            _attacks.Add((attackId, 1));
        }
        else
        {
            _attacks[_oldest] = (attackId, 1);
            _oldest = (_oldest + 1) % MostAttacks;
        }
    }

    public int QuantityOfAttacksReceived(int attackId) => Find(attackId) is >= 0 and var known ? _attacks[known].Hits : 0;

    public bool AlreadyReceivedAttack(int attackId) => Find(attackId) >= 0;

    private int Find(int attackId)
    {
        for (var i = _attacks.Count - 1; i >= 0; i--)
        {
            if (_attacks[i].Id == attackId)
                return i;
        }

        return -1;
    }
}
