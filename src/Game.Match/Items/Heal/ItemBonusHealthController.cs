/*
 * On the server, passes 1 plus the bonus to the wearer's health at the start: 0.25 becomes 1.25.
 */
using Game.Match.Health;

namespace Game.Match.Items;

/// <summary>Raises its wearer's initial health.</summary>
[ItemAttr(Bonus)]
public sealed partial class ItemBonusHealthController : BaseItemController
{
    private const string Bonus = "bonus_life";

    protected override void StartServerCallback() => GetComponent<HealthController>()!.SetMaxHealthBonus(1 + Get(Bonus));
}
