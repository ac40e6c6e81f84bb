using Engine.Network;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Items;

/// <summary>Sells its player med-kits for gems during a match, each dearer than the one before.</summary>
/// <remarks>The server sells; the player's own program reads the next price here.</remarks>
[Reusable]
public sealed partial class ConsumablesPurchaseController : GameNetworkBehaviour
{
    private readonly List<ConsumablesPurchase> _purchases = [];

    /// <summary>On the player's own program, the server has answered: what he wanted, its price and whether he has it.</summary>
    public event Action<string, int, bool>? OnProcessingEndWithSuccess;

    /// <summary>How many med-kits the player has bought.</summary>
    [Sync] public partial int MedKitPurchasesCount { get; private set; }

    /// <summary>On the server, what the player has bought in this match.</summary>
    public IReadOnlyList<ConsumablesPurchase> ConsumablesPurchases => _purchases;

    private PlayerController? Player => GetComponent<PlayerController>();

    private ConsumablesMatchConfig? Config => Player is { Profile: { } profile } ? profile.ConsumablesConfig : null;

    public bool HasConsumablesConfig() => Config != null;

    public bool IsMedKitPurchaseEnabled() => Config is { IsConsumablesHealthKitEnabled: true };

    public bool HasMedKitPurchaseLimitExceeded() => MedKitPurchasesCount >= (Config?.HealthKitPurchaseLimit ?? 0);

    /// <summary>The last price of the list holds for all further ones; 0 without a list.</summary>
    public int GetNextMedKitPrice() =>
        Config is { HealthKitGemsPrice: { Count: > 0 } prices } ? (int)prices[Math.Min(MedKitPurchasesCount, prices.Count - 1)] : 0;

    /// <summary>What has no price is not for sale.</summary>
    public bool HasEnoughGemsForPurchase(int value) => value >= 1 && Player is { Profile: { } profile } && profile.GemBalance >= value;

    public bool IsMedKitPurchaseAllowed() =>
        IsMedKitPurchaseEnabled() && !HasMedKitPurchaseLimitExceeded() && HasEnoughGemsForPurchase(GetNextMedKitPrice());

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
            TargetOnProcessingEndWithSuccess(owner, category == SkillCategory.MedKit ? ConsumablesConfig.ConsumableKeyMedKit : "", isSold ? price : 0, isSold);
    }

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
