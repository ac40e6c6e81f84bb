using Engine.Network;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Items;

/// <summary>Sells its player med-kits for gems during a match, each dearer than the one before.</summary>
/// <remarks>
/// The server sells; the player's own program reads the next price here. Each player is also offered a random consumable with a price by its rarity,
/// but that is switched off: its purchase always fails.
/// </remarks>
[Reusable]
public sealed partial class ConsumablesPurchaseController : GameNetworkBehaviour
{
    private readonly List<ConsumablesPurchase> _purchases = [];

    /// <summary>On the player's own program, the server has answered: what he wanted, its price and whether he has it.</summary>
    public event Action<string, int, bool>? OnProcessingEndWithSuccess;

    /// <summary>How many med-kits the player has bought.</summary>
    [Sync] public partial int MedKitPurchasesCount { get; private set; }

    /// <summary>The random consumable on offer; none when there is none.</summary>
    [Sync] public partial SkillSubCategory RandomConsumable { get; private set; }

    /// <inheritdoc cref="RandomConsumable"/>
    public SkillObject? NextRandomConsumable => Consumables.FindConsumable(RandomConsumable);

    /// <summary>How many random consumables of each rarity the player has bought.</summary>
    [Sync] public partial int NormalPurchasesCount { get; private set; }

    [Sync] public partial int UncommonPurchasesCount { get; private set; }
    [Sync] public partial int RarePurchasesCount { get; private set; }
    [Sync] public partial int LegendaryPurchasesCount { get; private set; }

    /// <summary>On the server, what the player has bought in this match.</summary>
    public IReadOnlyList<ConsumablesPurchase> ConsumablesPurchases => _purchases;

    [Dependency] private static partial ConsumablesConfig Consumables { get; }

    private PlayerController? Player => GetComponent<PlayerController>();

    private ConsumablesMatchConfig? Config => Player is { Profile: { } profile } ? profile.ConsumablesConfig : null;

    public bool HasConsumablesConfig() => Config != null;

    public bool IsMedKitPurchaseEnabled() => Config is { IsConsumablesHealthKitEnabled: true };

    public bool HasMedKitPurchaseLimitExceeded() => MedKitPurchasesCount >= (Config?.HealthKitPurchaseLimit ?? 0);

    public int GetNextMedKitPrice() => GetPrice(MedKitPurchasesCount);

    /// <summary>What has no price is not for sale.</summary>
    public bool HasEnoughGemsForPurchase(int value) => value >= 1 && Player is { Profile: { } profile } && profile.GemBalance >= value;

    public bool IsMedKitPurchaseAllowed() =>
        IsMedKitPurchaseEnabled() && !HasMedKitPurchaseLimitExceeded() && HasEnoughGemsForPurchase(GetNextMedKitPrice());

    /// <summary>Random consumables are not for sale.</summary>
    public static bool IsRandomConsumablesPurchaseEnabled() => false;

    public bool HasRandomConsumablesPurchaseLimitExceeded() =>
        NormalPurchasesCount + UncommonPurchasesCount + RarePurchasesCount + LegendaryPurchasesCount >= (Config?.HealthKitPurchaseLimit ?? 0);

    /// <summary>The price of the random consumable on offer; 0 without one.</summary>
    public int GetNextRandomConsumablePrice() =>
        RandomConsumable == SkillSubCategory.None ? 0 : GetConsumablePriceFromRarity(Consumables.GetConsumableRarity(RandomConsumable));

    /// <summary>Each rarity gets dearer by itself. Those that nobody can buy cost 0.</summary>
    public int GetConsumablePriceFromRarity(SkillRarity rarity) => rarity switch
    {
        SkillRarity.Common => GetPrice(NormalPurchasesCount),
        SkillRarity.Uncommon => GetPrice(UncommonPurchasesCount),
        SkillRarity.Rare => GetPrice(RarePurchasesCount),
        SkillRarity.Legendary => GetPrice(LegendaryPurchasesCount),
        _ => 0,
    };

    /// <summary>On the server, chooses the random consumable to offer, of a rarity that the player can afford.</summary>
    /// <param name="forceNext">Takes back the one on offer.</param>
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

    /// <summary>On the server, sells something, or says that it is not for sale.</summary>
    public void AddPurchase(GameInventoryController inventory, SkillCategory category)
    {
        if (!IsServer)
            return;

        var price = GetNextMedKitPrice();
        var isSold = category == SkillCategory.MedKit && inventory.HasFreeSlotOfCategory(SkillCategory.MedKit) && IsMedKitPurchaseAllowed()
            && inventory.AddSkill(GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.MedKit, SkillSubCategory.Heal).GetSkillProfile(SkillRarity.None)!, out _);
        if (isSold)
            Charge(Player!, price);
        if (Connection is { IsReady: true } owner)
            TargetOnProcessingEndWithSuccess(owner, Consumables.GetConsumableKey(category == SkillCategory.MedKit ? SkillSubCategory.Heal : RandomConsumable), isSold ? price : 0, isSold);
    }

    protected override void StartServerCallback() => RandomConsumable = SampleNextRandomConsumable() is { SubCategory: var offered } ? offered : SkillSubCategory.None;

    /// <summary>The last price of the list holds for all further purchases; 0 without a list.</summary>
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
