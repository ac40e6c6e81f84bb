/*
 * Passes the item's attribute on as the effectiveness, without limiting it to a range.
 */
namespace Game.Match.Items;

[ItemAttr(Effectiveness)]
public sealed partial class ItemUseKitBeforeDieController : BaseItemController, IUseKitBeforeDie
{
    private const string Effectiveness = "use_kit_before_die";

    public float EffectivenessPercentage => Get(Effectiveness);
}
