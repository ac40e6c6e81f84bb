/*
 * Derives the damage and timing of the burning ground from the wearer's item attributes, with
 * durations given in ticks.
 */
namespace Game.Match.Items;

[ItemAttr(DamagePercentage, AreaDuration, DamageDuration, DamageDelay, ClusterDuration)]
public sealed partial class ItemBombFireAreaController : BaseItemController, IBombFireArea
{
    private const string DamagePercentage = "bomb_fire_area_damage_percentage";
    private const string AreaDuration = "bomb_fire_area_area_duration";
    private const string DamageDuration = "bomb_fire_area_damage_duration";
    private const string DamageDelay = "bomb_fire_area_damage_delay";
    private const string ClusterDuration = "bomb_fire_area_cluster_duration_percentage";

    public int DamageDurationTicks => GetTicks(DamageDuration);

    public int DamageDelayTicks => GetTicks(DamageDelay);

    /// <summary>
    /// Rounds up, so a small positive share still does damage: 50 at 0.25 is 12.5 and gives 13.
    /// </summary>
    public int GetDamage(int damage) => (int)MathF.Ceiling(damage * Get(DamagePercentage));

    public int GetAreaDurationTicks(bool isCluster)
    {
        var ticks = GetTicks(AreaDuration);
        // A cluster bomb's fire lasts a share of the usual ticks, rounded up: 75 at 0.5 gives 38.
        return isCluster ? (int)MathF.Ceiling(ticks * Get(ClusterDuration)) : ticks;
    }
}
