/*
 * Answers the two bomb interfaces with fixed numbers, so that tests can work out the resulting
 * damage and fire beforehand.
 */
using Game.Match.Items;

namespace Game.Match.Tests.Weapons;

/// <summary>An item whose bombs scatter smaller ones and leave fire.</summary>
public sealed partial class Arsonist : Behaviour, IBombFireArea, IClusterBomb
{
    public int DamageDurationTicks => 30;

    public int DamageDelayTicks => 5;

    public int QuantityOfBombs => 3;

    public float TimeToExplodePercentage => 0.5f;

    public float KnockbackPercentage => 0.5f;

    public float DamagePercentage => 0.5f;

    public float RadiusPercentage => 0.5f;

    /// <summary>
    /// Integer division drops the remainder: 105 gives 10, and anything from 0 to 9 gives 0.
    /// </summary>
    public int GetDamage(int damage) => damage / 10;

    public int GetAreaDurationTicks(bool isCluster) => isCluster ? 10 : 20;
}
