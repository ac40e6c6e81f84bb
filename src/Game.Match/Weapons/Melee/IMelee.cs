namespace Game.Match.Weapons;

/// <summary>Shows the melee attacks of its player.</summary>
public interface IMelee
{
    void OnStartMeleeAttack()
    {
    }

    void OnHitMeleeAttack(bool hasCollided)
    {
    }

    void OnRoundMeleeAttack(bool isUnique, bool hasKnockback, float radius, float baseRadius)
    {
    }
}
