namespace Game.Match.Items;

/// <summary>Lets its player's bombs scatter smaller ones. All percentages are shares of the first bomb's values.</summary>
public interface IClusterBomb
{
    int QuantityOfBombs { get; }

    float TimeToExplodePercentage { get; }

    float KnockbackPercentage { get; }

    float DamagePercentage { get; }

    float RadiusPercentage { get; }
}
