namespace Game.Match.Items;

/// <summary>Sets the ground on fire where its player's bombs explode.</summary>
public interface IBombFireArea
{
    /// <summary>Ticks for which a player burns after touching the fire.</summary>
    int DamageDurationTicks { get; }

    int DamageDelayTicks { get; }

    /// <param name="damage">The damage of the bomb.</param>
    int GetDamage(int damage);

    int GetAreaDurationTicks(bool isCluster);
}
