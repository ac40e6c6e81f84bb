namespace Game.Match.Items;

/// <summary>Lets the ground burn where bombs of its player go off.</summary>
public interface IBombFireArea
{
    /// <summary>For so long a player burns who was in it.</summary>
    int DamageDurationTicks { get; }

    int DamageDelayTicks { get; }

    /// <param name="damage">What the bomb does.</param>
    int GetDamage(int damage);

    int GetAreaDurationTicks(bool isCluster);
}
