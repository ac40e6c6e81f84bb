using Protos;

namespace Game.Account.Shop;

/// <summary>Discounts that come at set times.</summary>
public sealed class MetagameScheduledDiscountConfig
{
    public ConfigScheduledDiscount Config { get; private set; } = new();

    public void UpdateConfig(ConfigScheduledDiscount? config) => Config = config ?? new ConfigScheduledDiscount();
}
