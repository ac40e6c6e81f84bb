using Protos;

namespace Game.Account.Shop;

/// <summary>Discounts that come at set times.</summary>
public sealed class MetagameScheduledDiscountConfig
{
    private ConfigScheduledDiscount _config = new();

    public void UpdateConfig(ConfigScheduledDiscount? config) => _config = config ?? new ConfigScheduledDiscount();
}
