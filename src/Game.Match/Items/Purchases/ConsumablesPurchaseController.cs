using Engine.Network;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Items;

/// <summary>Sells med-kits for gems during a match. Each costs more than the previous one.</summary>
/// <remarks>
/// The server sells them. The player's client reads the next price from here. Each player is also offered a random consumable, priced by its rarity,
/// but its sale is switched off: the purchase always fails.
/// </remarks>
[Reusable]
public sealed partial class ConsumablesPurchaseController : GameNetworkBehaviour
{
    private readonly List<ConsumablesPurchase> _purchases = [];

    /// <summary>Raised on the player's client with the server's answer: the item, its price, and whether the purchase succeeded.</summary>
    public event Action<string, int, bool>? OnProcessingEndWithSuccess;

    /// <summary>The random consumable on offer, or <see cref="SkillSubCategory.None"/>.</summary>
    [Sync] public partial SkillSubCategory RandomConsumable { get; private set; }

    /// <inheritdoc cref="RandomConsumable"/>
    public SkillObject? NextRandomConsumable => Consumables.FindConsumable(RandomConsumable);

    /// <summary>The number of med-kits that the player has bought.</summary>
    [Sync] public partial int MedKitPurchasesCount { get; private set; }

    /// <summary>The number of random consumables of each rarity that the player has bought.</summary>
    [Sync] public partial int NormalPurchasesCount { get; private set; }

    [Sync] public partial int UncommonPurchasesCount { get; private set; }
    [Sync] public partial int RarePurchasesCount { get; private set; }
    [Sync] public partial int LegendaryPurchasesCount { get; private set; }

    /// <summary>On the server, the player's purchases in this match.</summary>
    public IReadOnlyList<ConsumablesPurchase> ConsumablesPurchases => _purchases;

    [Dependency] private static partial ConsumablesConfig Consumables { get; }

    /// <summary>Whether med-kits help the player. They do not help one who was knocked down, who would only lose the gems.</summary>
    public bool CanBeHealed => GetComponent<HealthController>()?.IsDead() == false;

    private PlayerController? Player => GetComponent<PlayerController>();

    private ConsumablesMatchConfig? Config => Player is { Profile: { } profile } ? profile.ConsumablesConfig : null;

    public bool HasConsumablesConfig() => Config != null;

    public bool IsMedKitPurchaseEnabled() => Config is { IsConsumablesHealthKitEnabled: true };

    public bool HasMedKitPurchaseLimitExceeded() => MedKitPurchasesCount >= (Config?.HealthKitPurchaseLimit ?? 0);

    public int GetNextMedKitPrice() => GetPrice(MedKitPurchasesCount);

    /// <summary>Whether the player can pay a price. A price below 1 means that the item is not for sale.</summary>
    public bool HasEnoughGemsForPurchase(int value) => value >= 1 && Player is { Profile: { } profile } && profile.GemBalance >= value;

    public bool IsMedKitPurchaseAllowed() =>
        IsMedKitPurchaseEnabled() && !HasMedKitPurchaseLimitExceeded() && HasEnoughGemsForPurchase(GetNextMedKitPrice());

    /// <summary>Always false: random consumables are not for sale.</summary>
    public static bool IsRandomConsumablesPurchaseEnabled() => false;

    public bool HasRandomConsumablesPurchaseLimitExceeded() =>
        NormalPurchasesCount + UncommonPurchasesCount + RarePurchasesCount + LegendaryPurchasesCount >= (Config?.HealthKitPurchaseLimit ?? 0);

    /// <summary>The price of the random consumable on offer; 0 without one.</summary>
    public int GetNextRandomConsumablePrice() =>
        RandomConsumable == SkillSubCategory.None ? 0 : GetConsumablePriceFromRarity(Consumables.GetConsumableRarity(RandomConsumable));

    /// <summary>The next price of a rarity, which rises only with purchases of that rarity; 0 for rarities that are never sold.</summary>
    public int GetConsumablePriceFromRarity(SkillRarity rarity) => rarity switch
    {
        SkillRarity.Common => GetPrice(NormalPurchasesCount),
        SkillRarity.Uncommon => GetPrice(UncommonPurchasesCount),
        SkillRarity.Rare => GetPrice(RarePurchasesCount),
        SkillRarity.Legendary => GetPrice(LegendaryPurchasesCount),
        _ => 0,
    };

    /// <summary>On the server, chooses the random consumable to offer, of a rarity that the player can afford.</summary>
    /// <param name="forceNext">Whether to choose again although a consumable is on offer.</param>
    public SkillObject? SampleNextRandomConsumable(bool forceNext = false)
    {
        if (!IsServer || HasRandomConsumablesPurchaseLimitExceeded())
            return null;

        if (RandomConsumable != SkillSubCategory.None && !forceNext)
            return NextRandomConsumable;

        var gems = Player is { Profile: { } profile } ? profile.GemBalance : 0;
        var rarities = Consumables.GetAvailableRaritiesForPurchase().ToLookup(rarity => GetConsumablePriceFromRarity(rarity) > gems);
        return rarities[false].Any() ? Consumables.GetRandomConsumableForPurchase([.. rarities[true]]).Skill : null;
    }

    /// <summary>On the server, sells an item, or answers that it is not for sale.</summary>
    public void AddPurchase(GameInventoryController inventory, SkillCategory category)
    {
        if (!IsServer)
            return;

        var price = GetNextMedKitPrice();
        var isSold = category == SkillCategory.MedKit && CanBeHealed && inventory.HasFreeSlotOfCategory(SkillCategory.MedKit) && IsMedKitPurchaseAllowed()
            && inventory.AddSkill(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.MedKit, SkillSubCategory.Heal).GetSkillProfile(SkillRarity.None)!, out _);
        if (isSold)
            Charge(Player!, price);
        if (Connection is { IsReady: true } owner)
            TargetOnProcessingEndWithSuccess(owner, Consumables.GetConsumableKey(category == SkillCategory.MedKit ? SkillSubCategory.Heal : RandomConsumable), isSold ? price : 0, isSold);
    }

    protected override void StartServerCallback() => RandomConsumable = SampleNextRandomConsumable() is { SubCategory: var offered } ? offered : SkillSubCategory.None;

    /// <summary>The price after a number of purchases. The last price of the list holds for all further ones; 0 without a list.</summary>
    private int GetPrice(int purchases) => Config is { HealthKitGemsPrice: { Count: > 0 } prices } ? (int)prices[Math.Min(purchases, prices.Count - 1)] : 0;

    private void Charge(PlayerController player, int price)
    {
        MedKitPurchasesCount++;
        _purchases.Add(new ConsumablesPurchase
        {
            ItemKey = ConsumablesConfig.ConsumableKeyMedKit,
            GemCost = (uint)price,
            CreatedAt = (ulong)new DateTimeOffset(Runtime.Current.Time.UtcNow).ToUnixTimeSeconds(),
        });
        player.Profile!.GemBalance -= price;
        player.RefreshProfile();
    }

    [TargetCall(Channel = 2)] private partial void TargetOnProcessingEndWithSuccess(NetworkConnection connection, string consumableKey, int price, bool success);

    private void OnTargetOnProcessingEndWithSuccess(string consumableKey, int price, bool success) => OnProcessingEndWithSuccess?.Invoke(consumableKey, price, success);
}
