/*
 * Raises the damage that guards take by the item's bonus, on the server only. The bonus rounds to
 * the nearest whole number, halves to the even one: 50 at 0.25 adds 12.
 */
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Items;

[ItemAttr(Bonus)]
public sealed partial class ItemGuardExtraDamageController : BaseItemController, IDamageAmplifier
{
    private const string Bonus = "guards_dmg_bonus";

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        IsServer && objectWhoReceivedDamage.GetComponent<PlayerController>() is { IsGuard: true } ? damage + (int)MathF.Round(damage * Get(Bonus)) : damage;
}
