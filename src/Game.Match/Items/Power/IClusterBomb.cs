namespace Game.Match.Items;

/// <summary>Lets bombs of its player scatter smaller ones; all shares are of the bomb itself.</summary>
public interface IClusterBomb
{
    int QuantityOfBombs { get; }

    float TimeToExplodePercentage { get; }

    float KnockbackPercentage { get; }

    float DamagePercentage { get; }

    float RadiusPercentage { get; }
}
