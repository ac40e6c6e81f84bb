/*
 * Reads the shares for the smaller bombs from the wearer's attributes at each access, while their
 * number is fixed and does not depend on the attributes.
 */
namespace Game.Match.Items;

[ItemAttr("cluster_bomb_damage_percentage")]
public sealed partial class ItemClusterBombController : BaseItemController, IClusterBomb
{
    public int QuantityOfBombs => 3;

    public float TimeToExplodePercentage => Get("cluster_bomb_time_to_explode_percentage");

    public float KnockbackPercentage => Get("cluster_bomb_knockback_percentage");

    public float DamagePercentage => Get("cluster_bomb_damage_percentage");

    public float RadiusPercentage => Get("cluster_bomb_radius_percentage");
}
