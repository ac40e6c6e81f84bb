/*
 * Holds the scheduled discounts' settings, replaced as a whole on update; null gives an empty
 * configuration, so readers need no check.
 */
using Protos;

namespace Game.Account.Shop;

/// <summary>The configuration of scheduled discounts.</summary>
public sealed class MetagameScheduledDiscountConfig
{
    public ConfigScheduledDiscount Config { get; private set; } = new();

    public void UpdateConfig(ConfigScheduledDiscount? config) => Config = config ?? new ConfigScheduledDiscount();
}
