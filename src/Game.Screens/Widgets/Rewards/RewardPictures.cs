using Engine.Sculpting;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Match.Stickers;
using Game.Match.WorldHud;
using Game.Metagame;
using Game.Metagame.Events;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>The default picture of a category.</summary>
public sealed partial class RewardCategoryPicture
{
    [Field] public RewardCategory Category { get; set; }

    /// <summary>Limits the picture to one type, such as "hard" among the currencies.</summary>
    [Field] public string Type { get; set; } = "";

    [Field] public Sprite? Picture { get; set; }
}

/// <summary>Finds the pictures of all rewards.</summary>
public sealed partial class RewardPictures : DataAsset
{
    private const string HidesReceiver = "charIconHidden";

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PrestigeConfigObject Prestige { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }
    [Dependency] private partial CollectionArt Cards { get; }

    [Field] private List<RewardCategoryPicture> _pictures = [];

    /// <summary>The backgrounds of tiles, by rarity.</summary>
    [Field] private List<PanelLook> _rarityLooks = [];

    /// <summary>The symbols on the frames, by rarity, for players who cannot distinguish the colours.</summary>
    [Field] private List<Sprite> _rarityCrests = [];

    /// <summary>The sign for tokens of an animal.</summary>
    [Field] private Sprite? _tokenMark;

    [Field] private Sprite? _instinctFrame;

    private StickersConfigObject Stickers => Assets.Load<StickersConfigObject>("StickersConfigData")!;
    public CharactersConfigObject Characters => Assets.Load<CharactersConfigObject>("CharactersConfigData")!;

    /// <summary>Returns the main picture without its surroundings.</summary>
    public Sprite? Find(Reward reward) => Draw(reward).Picture;

    /// <param name="animal">The animal on badges and portraits; empty for the player's selected one.</param>
    public RewardArt Draw(Reward reward, string animal = "")
    {
        var receiver = reward.HasReceiverChar ? reward.ReceiverChar : animal.Length > 0 ? animal : Caches?.InventoryCache.SelectedCharId ?? "";
        var title = GetTitle(reward);
        var art = reward.Category switch
        {
            RewardCategory.Character when reward.IsSpecificCharacter => new(FindFigure(reward.Type, 0), Corner: reward is { Amount: > 1, IsOrWasLocked: false } ? _tokenMark : null),
            RewardCategory.Skin when reward.IsSpecificSkin => new(FindFigure(reward.Type, reward.Amount)),
            RewardCategory.Sticker => new(Stickers.GetStickerSprite(reward.Type), ArtPlace.Bubble, Stickers.GetBackgroundSprite(Caches?.SubscriptionCache.IsSubscriber ?? false)),
            RewardCategory.Item when !reward.IsRandomReward => new(FindNamed(reward), Corner: ShowsReceiver(reward) ? FindFace(reward.ReceiverChar) : null),
            RewardCategory.Item => new(Find(reward.GetSpriteKey(useTypeOrigin: true))),
            RewardCategory.Treats when FindFace(reward.GetKeyOrType()) is var eater && eater.Exists() => new(FindUsual(reward), Corner: eater),
            RewardCategory.PrestigeBadge => Surround(FindFace(receiver), ArtPlace.Badge, Prestige[title].Frame),
            RewardCategory.PrestigePreMatchPin => Surround(FindFace(receiver), ArtPlace.Pin, Prestige[title].PreMatchFrame),
            RewardCategory.PrestigePortrait => Surround(FindPhoto(receiver, 0), ArtPlace.Frame, Prestige[title].Background, Prestige[title].Foreground),
            RewardCategory.PrestigePedestal => new(Prestige[title].Pedestal),
            RewardCategory.PrimalInstinct when !reward.UseRandomPrimalInstinctAsset => Surround(FindFace(receiver), ArtPlace.Badge, _instinctFrame),
            RewardCategory.Pack when Caches != null && Cards.FindPack(reward.Type) is var pack && pack.Exists() => new(pack),
            RewardCategory.Card when Caches != null && reward.TryGetCardId(out var card) && Cards.FindCard(card) is var face && face.Exists() => new(face, ArtPlace.Frame, Find($"card_rarity_{reward.Rarity}")),
            _ => new RewardArt(FindNamed(reward)),
        };
        return art.Picture.Exists() ? art : new RewardArt(FindUsual(reward));
    }

    /// <summary>Returns the picture of a chest, currency, item or feature by its id. A seasonal version replaces the usual one while it is published.</summary>
    /// <remarks>Ids may come from a server. They can only select among the game's pictures and models.</remarks>
    public Sprite? Find(string id)
    {
        var dressed = id.Length > 0 ? MetagameAssetGroupManager.Instance.Find(id) : null;
        if (dressed.Exists() || id.Length == 0 || !Assets.Main.Contains(id))
            return dressed;

        var model = Assets.Load<Model>(id);
        return model.Exists() ? (Sprite?)model.FindPart(nameof(ModelView.Figure)) : Assets.Load<Sprite>(id);
    }

    /// <summary>Returns the number of cards in a pack; 0 for other rewards.</summary>
    public int CountCards(Reward reward) => reward.IsCollectionsPack && Caches != null ? Cards.CountCards(reward.Type) : 0;

    public PanelLook FindLook(MetagameRarityType rarity) => _rarityLooks[Math.Clamp((int)rarity, 0, _rarityLooks.Count - 1)];

    /// <summary>The crest of a rarity; null for common rewards.</summary>
    public Sprite? FindCrest(MetagameRarityType rarity) => rarity < MetagameRarityType.Rare ? null : _rarityCrests[Math.Clamp(rarity - MetagameRarityType.Rare, 0, _rarityCrests.Count - 1)];

    /// <summary>Returns the rarity of a reward. That of a single item comes from the game's configuration.</summary>
    public static MetagameRarityType GetRarity(Reward reward) => reward switch
    {
        { IsSkin: true } => reward.Rarity == 0 ? MetagameRarityType.None : MetagameRarityType.Legendary,
        { IsItem: true, IsRandomReward: false, Rarity: 0 } => Caches?.Account.Config.ItemConfig.GetRarity(reward.Type) ?? MetagameRarityType.None,
        _ => (MetagameRarityType)reward.Rarity,
    };

    /// <inheritdoc cref="RandomRewards.Foresee"/>
    public static Reward Foresee(Reward reward) => Caches is { } caches ? RandomRewards.Foresee(caches.Account, reward, caches.Clock.Now()) : reward;

    /// <summary>Returns tokens for any of the player's animals, or their replacement once all animals are on the highest level.</summary>
    public static Reward ForeseeTokens(int amount) => Foresee(new Reward { Category = RewardCategory.Character, Type = ProtoRewardExtension.Unlocked, Amount = (uint)amount });

    public CharacterObject? FindCharacter(string charId) => Characters.CharactersData.Find(known => known.Key == charId);

    /// <summary>Returns the face of an animal; null for an unknown one.</summary>
    public Sprite? FindFace(string charId)
    {
        var character = FindCharacter(charId);
        return character.Exists() ? character.CharIcon : null;
    }

    /// <summary>Returns the head and shoulders of an animal, for a frame that cuts them off.</summary>
    public Sprite? FindPhoto(string charId, uint skin) => FindPicture(charId, skin, static known => known.CharPhoto);

    /// <summary>Returns the picture of the whole animal.</summary>
    public Sprite? FindFigure(string charId, uint skin) => FindPicture(charId, skin, static known => known.CharPhotoCentered);

    private Sprite? FindPicture(string charId, uint skin, Func<CharacterObjectSkin, Sprite?> choose)
    {
        var character = FindCharacter(charId);
        if (!character.Exists())
            return null;

        var picture = Array.Find(character.Skins, known => known.Id == skin) is { } worn ? choose(worn) : null;
        return picture.Exists() ? picture : character.CharIcon;
    }

    /// <summary>Puts the picture into its surroundings, which show alone if the picture is unknown.</summary>
    private static RewardArt Surround(Sprite? picture, ArtPlace place, Sprite? behind, Sprite? before = null) =>
        picture.Exists() ? new RewardArt(picture, place, behind, before) : new RewardArt(behind);

    private static bool ShowsReceiver(Reward reward) =>
        reward.HasReceiverChar && !(reward.TryGetValueFromRewardMetadata(HidesReceiver, out var hides) && hides == "true");

    /// <summary>Reads the prestige title from the number at the end of the reward's key.</summary>
    private static PrestigeTitle GetTitle(Reward reward) =>
        reward.Key is [.., >= '1' and <= '5' and var number] ? (PrestigeTitle)(number - '0') : (PrestigeTitle)Math.Clamp(reward.Rarity, 1, 5);

    private Sprite? FindNamed(Reward reward)
    {
        var picture = Find(reward.IsCurrency && Caches is { } caches ? reward.GetShopCurrencySpriteKey(caches.Account.Config.StoreConfig) : reward.Key);
        if (!picture.Exists())
            picture = Find(reward.Type);

        return picture.Exists() ? picture : Find(reward.GetSpriteKey(useTypeOrigin: true));
    }

    private Sprite? FindUsual(Reward reward) =>
        (_pictures.Find(known => known.Category == reward.Category && known.Type == reward.Type)
            ?? _pictures.Find(known => known.Category == reward.Category && known.Type.Length == 0))?.Picture;
}
