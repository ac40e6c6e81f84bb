using Engine.Ui;
using Game.Metagame;
using Game.Screens.Cosmetics;
using Game.Screens.Stickers;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>The pages of a panel about an animal.</summary>
public enum PanelTabType
{
    Stats,
    Skins,
    Sticker,
}

/// <summary>Everything about an animal on one panel: what it can do, its skins, and its stickers: <c>&lt;CharDetailsPanel character="{Animal}" skinsOnSale="{Offered}" onLook="Try" onWear="Wear" onBuy="GoToStore"/&gt;</c>.</summary>
public sealed partial class CharDetailsPanel : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Part] private SelectedCell _details = null!;

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>The skins that the shop offers now.</summary>
    [Bind] public partial IReadOnlyList<uint> SkinsOnSale { get; set; } = [];

    /// <summary>Raised when the player wants to see a skin.</summary>
    [Field] public ObjectEvent<SkinCellViewModel> OnLook { get; private set; } = new();

    [Field] public ObjectEvent<SkinCellViewModel> OnWear { get; private set; } = new();
    [Field] public ObjectEvent OnBuy { get; private set; } = new();

    [Bind] public TabBar<PanelTabType> Tabs => field ??= new(new(PanelTabType.Stats, "character_page_info", "info"), new(PanelTabType.Skins, "character_page_cosmetics", "random_skin"), new(PanelTabType.Sticker, "emote_deck", "heart"));

    [Bind] public bool ShowsStats => Tabs.Selected == PanelTabType.Stats;
    [Bind] public bool ShowsSkins => Tabs.Selected == PanelTabType.Skins;
    [Bind] public bool ShowsStickers => Tabs.Selected == PanelTabType.Sticker;

    /// <summary>The skins that the player has.</summary>
    [Bind] public IReadOnlyList<SkinCellViewModel> Owned => FindSkins(isOwned: true);

    /// <summary>The skins that the player lacks.</summary>
    [Bind] public IReadOnlyList<SkinCellViewModel> Missing => FindSkins(isOwned: false);

    [Bind] public bool HasOwned => Owned.Count > 0;
    [Bind] public bool HasMissing => Missing.Count > 0;

    [Bind] public IReadOnlyList<string> Stickers => Character == null ? [] : StickerDeck.Of(Caches, Character.Id);

    /// <summary>The skin that the player has tapped, which is lifted out of the list.</summary>
    [Bind] public partial SkinCellViewModel? Looked { get; private set; }

    [Bind] public bool CanWear => Looked is { IsUnavailable: false, LacksAnimal: false };
    [Bind] public bool IsOnSale => Looked is { IsUnavailable: true } && SkinsOnSale.Contains(Looked.Id);
    [Bind] public bool CannotBeHad => Looked is { IsUnavailable: true } && !IsOnSale;

    private IReadOnlyList<SkinCellViewModel> FindSkins(bool isOwned) => Character is not { } animal ? [] :
    [
        .. animal.Skins.Where(skin => Caches.InventoryCache.KeepsSkin(animal.Id, skin.Id) == isOwned)
            .Select(skin => new SkinCellViewModel(skin, IsShown: false, animal.IsOwned && skin.Id == animal.Skin, !isOwned, !animal.IsOwned)),
    ];

    /// <summary>Lifts a skin out of the list. A second tap puts it back, and so does a tap on the skin that the animal wears.</summary>
    [Handler]
    private void Look(SkinCellViewModel skin)
    {
        if (skin.IsWorn || skin == Looked)
        {
            PutBack();
            return;
        }

        Looked = skin;
        if (Array.Find(GetComponentsInChildren<SkinCard>(), card => card.Skin == skin) is var card && card.Exists())
            _details.SetCell(card.SceneObject);

        OnLook.Invoke(skin);
    }

    [Handler]
    private void PutBack()
    {
        Looked = null;
        _details.Clear();
    }

    [Handler]
    private void Wear()
    {
        var skin = Looked!;
        PutBack();
        OnWear.Invoke(skin);
    }

    [Handler]
    private void Buy()
    {
        PutBack();
        OnBuy.Invoke();
    }
}

/// <summary>A skin to choose: <c>&lt;SkinCard skin="{this}" onClick="Look"/&gt;</c>.</summary>
public sealed partial class SkinCard : Button
{
    [Bind] public partial SkinCellViewModel? Skin { get; set; }
}
