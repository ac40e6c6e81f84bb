/*
 * Adds a rounded share to heals from consumables and returns other amounts unchanged: 1000 with an
 * amplifier of 0.25 becomes 1250.
 */
using Game.Match.Health;

namespace Game.Match.Items;

/// <summary>Makes med-kits heal more.</summary>
[ItemAttr(Amplifier)]
public sealed partial class ItemAmplifyHealthKitController : BaseItemController, IHealAmplifier
{
    private const string Amplifier = "health_kit_amplifier";

    public int Amplify(int amount, ChangeHealthOrigin origin) =>
        origin.IsHealConsumable() ? amount + (int)MathF.Round(amount * Get(Amplifier)) : amount;
}
