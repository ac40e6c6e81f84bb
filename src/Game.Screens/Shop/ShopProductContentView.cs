using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Loadouts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>The contents of a product's card, made from the template for its kind: <c>&lt;ShopProductContent product="{this}"/&gt;</c>.</summary>
public sealed partial class ShopProductContent : UiBehaviour
{
    [Dependency] private partial ShopProductsMap Map { get; }

    /// <summary>The copies by their templates. They are kept, since a card shows other products while the shop scrolls.</summary>
    private readonly Dictionary<ShopProductContentView, ShopProductContentView> _made = [];

    private ShopProductContentView? _shown;

    [Bind] public partial ShopProduct? Product { get; set; }

    protected override void OnEnable() => OnProductChanged();

    partial void OnProductChanged()
    {
        if (!IsActiveAndEnabled)
            return;

        var template = Product == null ? null : Map.GetShopProductTemplate(Product.Visual.TemplateType);
        var next = template.Exists() ? Get(template) : null;
        if (next != _shown && _shown.Exists())
            _shown.SceneObject.SetActive(false);

        _shown = next;
        if (!_shown.Exists())
            return;

        _shown.Product = Product;
        _shown.SceneObject.SetActive(true);
    }

    private ShopProductContentView Get(ShopProductContentView template)
    {
        if (!_made.TryGetValue(template, out var content))
            _made.Add(template, content = template.SceneObject.Instantiate(SceneObject).GetComponent<ShopProductContentView>()!);

        return content;
    }
}

/// <summary>The values to which the templates of cards are bound.</summary>
public sealed partial class ShopProductContentView : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    private Derived<ShownCharacter?>? _star;

    [Bind] public partial ShopProduct? Product { get; set; }

    [Bind] public IReadOnlyList<Reward> Rewards => Product?.Rewards ?? [];

    /// <summary>The main reward of the product: a skin if there is one, otherwise treats, otherwise an animal, otherwise the first reward.</summary>
    [Bind]
    public Reward? Main => Rewards.FirstOrDefault(static reward => reward.IsSkin) ?? Rewards.FirstOrDefault(static reward => reward.Category == RewardCategory.Treats)
        ?? Rewards.FirstOrDefault(static reward => reward.IsCharacter) ?? Rewards.FirstOrDefault();

    /// <summary>The other rewards.</summary>
    [Bind] public IReadOnlyList<Reward> Others => [.. Rewards.Where(reward => reward != Main)];

    [Bind] public bool HasOthers => Others.Count > 0;

    /// <summary>Says that the reward is not available elsewhere yet; empty for others.</summary>
    [Bind]
    public string EarlyAccess => Product is not { IsEarlyAccess: true } ? ""
        : (Main is { IsItem: false } && LocalizationManager.ContainsKey(Product.ProductId) ? Localize(Product.ProductId) : Product.GetEarlyAccessLabelText()).ToUpper(Localization.Culture);

    /// <summary>Names the free item that comes with the animal of the week.</summary>
    [Bind] public string Present => Product is { IsWeeklyCharOffer: true } && Others is [var present] ? Localize("free_item_exclamation", TextProcessingMode.AllUpperCase, present.GetLocalizedName(charConfig: Pictures.Characters)) : "";

    /// <summary>The animal that shows as a living model; null if the animal is drawn at random.</summary>
    [Bind] public CharacterObject? Animal => Main is { IsSpecificCharacter: true } or { IsSpecificSkin: true } or { Category: RewardCategory.Treats } ? Pictures.FindCharacter(Main.GetKeyOrType()) : null;

    [Bind] public bool HasAnimal => Animal.Exists();

    /// <summary>The animal of the week; null for other products.</summary>
    [Bind] public ShownCharacter? Star => (_star ??= new(() => Product is { IsWeeklyCharOffer: true } && Main is { IsSpecificCharacter: true } animal ? new ShownCharacter(animal.GetKeyOrType()) : null)).Value;

    [Bind] public int Skin => Main is { IsSkin: true } skin ? (int)skin.Amount : 0;

    /// <summary>The possible contents of a chest, or the benefits of a subscription.</summary>
    [Bind]
    public IReadOnlyList<ShopBenefit> Benefits => Main switch
    {
        { IsChestReward: true } chest when Caches is { } caches && caches.Account.Config.ChestConfig.GetGambleChestSpec(chest.Type, caches.PlayerCache.League) is { } gamble => [.. ShopBenefit.Of(gamble.RewardsPool, caches.PlayerCache.League, caches.InventoryCache.HasAllCharacters())],
        { IsChestReward: true } chest when Caches is { } caches => [.. ShopBenefit.Of(caches.ChestCache.GetChestPopupInfo(chest.Type, caches.PlayerCache.League))],
        { Category: RewardCategory.Subscription } when Caches is { } caches => [.. PassPerks.List(caches)],
        null when Product is { IsPiggyBank: true } && Caches is { } caches => [.. ShopBenefit.Of(caches.PiggyBankCache)],
        _ => [],
    };

    /// <summary>The sum of the tokens for all animals.</summary>
    [Bind] public string AllTokens => Localize("huge_offer_tokens", Rewards.Where(static reward => reward.IsCharacter).Sum(static reward => reward.Amount));

    [Bind] public IReadOnlyList<Reward> Animals => [.. Rewards.Where(static reward => reward.IsCharacter)];
    [Bind] public IReadOnlyList<Reward> Currencies => [.. Rewards.Where(static reward => reward.IsCurrency)];
    [Bind] public bool IsLegendary => Main is { IsSkin: true, Rarity: not 0 } || Product is { IsBlackChest: true } or { IsLegendaryBlackChest: true };

    [Bind]
    public string Title => Main switch
    {
        null => "",
        { IsSpecificSkin: true } => RewardView.GetTitle(new Reward(Main) { TypeOrigin = "" }, Pictures.Characters),
        { Category: RewardCategory.Subscription } when Caches is { } caches => PassPerks.GetTitle(caches, Product?.Sku),
        _ when Product is { IsSingleChestIgnoreOffer: true } && LocalizationManager.ContainsKey($"coin_pack_{Main.Type}") => Localize($"coin_pack_{Main.Type}"),
        _ => RewardView.GetTitle(Main, Pictures.Characters),
    };

    /// <summary>The text that says what a new item does.</summary>
    [Bind] public string Use => Main is { IsItem: true } item ? ItemTexts.DescribeNew(item) : "";

    /// <summary>The amount, such as that of gold; empty for a single thing.</summary>
    [Bind] public string Amount => Main is { } main && main.GetAmount() > 1 ? main.GetAmount().ToString("N0", CultureInfo.InvariantCulture) : "";

    /// <summary>The number of chests or items; empty for a single one.</summary>
    [Bind] public string Pieces => Main is { Amount: > 1 } main ? $"x{main.Amount}" : "";

    [Bind] public string Gain => Main is { } main ? $"+{main.GetAmount():N0}" : "";
    [Bind] public bool HasProgress => TokensNeeded > 0;
    [Bind] public int Level => Owned?.LevelForUI ?? 0;
    [Bind] public int Tokens => Owned?.CurrentAmountOfTokens ?? 0;
    [Bind] public int TokensNeeded => Owned?.AmountOfTokensToUpgrade ?? 0;

    [Bind] public string Unlocks => Product is { IsLocked: true } ? Localize("shop_cell_unlocks_at_league_n", Product.UnlockLeague) : "";
    [Bind] public float Savings => Product is { IsPiggyBank: true } ? (float)PiggyBankRules.GetFillPercentage(Product.Account, Clock.Now()) : 0;
    [Bind] public string SavingsLevel => Product is { IsPiggyBank: true } && Caches is { } caches ? Localize("level_n", caches.PiggyBankCache.CurrentLevel) : "";

    private IUpgradable? Owned => Main is { } main ? Caches?.InventoryCache.GetUpgradable(main) : null;
}
