using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Stickers;

namespace Game.Screens.Cosmetics;

/// <summary>The page of an animal's skins. A tap on a skin lets the animal try it on.</summary>
[Screen, CharacterPage(CharSideBarButton.Cosmetics), Measured(Segment = "CosmeticsView")]
public sealed partial class CosmeticsViewController : CharacterPageController<CosmeticsView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial CharacterReports Reports { get; }

    /// <summary>The skin that the animal tries on; none if it shows the one that it wears.</summary>
    [Bind] public partial uint? Tried { get; private set; }

    [Bind]
    public IReadOnlyList<SkinCellViewModel> Skins =>
        [.. Animal.Skins.Select(skin => new SkinCellViewModel(skin, skin.Id == Shown, Animal.IsOwned && skin.Id == Animal.Skin, !Caches.InventoryCache.KeepsSkin(Model.Id, skin.Id), !Animal.IsOwned))];

    [Bind] public int Skin => (int)Shown;
    [Bind, TextKey] public string NameKey => ShownSkin.Name;
    [Bind, TextKey] public string KindKey => ShownSkin.Legendary ? "legendary_skin" : "common_skin";
    [Bind] public bool IsLegendary => ShownSkin.Legendary;
    [Bind] public IReadOnlyList<string> Stickers => StickerDeck.Of(Caches, Model.Id);

    private ShownCharacter Animal => Model.Character;
    private uint Shown => Tried ?? Animal.Skin;
    private CharacterObjectSkin ShownSkin => Array.Find(Animal.Character!.Skins, skin => skin.Id == Shown) ?? Animal.Character.Skins[0];

    [Handler] private void Try(SkinCellViewModel skin) => Tried = skin.Id;

    [Handler] private void Wear(SkinCellViewModel skin) => Put(skin.Id).Forget();

    [Handler] private void EditStickers() => Present<StickerDeckPopupController>(Model.Id).Forget();

    private async Task Put(uint skin)
    {
        Tried = null;
        try
        {
            await Client.ChangeCharacterActiveSkin(Model.Id, skin);
            Reports.ChangeCharacterActiveSkin(Model.Id, skin);
        }
        catch (RequestException refusal)
        {
            // The next connection loads the skin that the animal really wears.
            Log.Warning($"{Model.Id} does not wear skin {skin}: {refusal.Message}");
        }
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        CharacterRules.EarnSkin(account, "cat", 1);
        StickerSamples.Furnish(account);
    }

    [Sample] private static CharacterDetails Sample() => new("cat", CharSideBarButton.Cosmetics);
}

public sealed partial class CosmeticsView : CharacterPageView;

/// <summary>A skin of an animal.</summary>
/// <param name="IsShown">Whether the animal tries it on now.</param>
/// <param name="IsUnavailable">Whether the player lacks the skin.</param>
/// <param name="LacksAnimal">Whether the player lacks the animal. The skin may already wait for it.</param>
public sealed record SkinCellViewModel(CharacterObjectSkin Skin, bool IsShown, bool IsWorn, bool IsUnavailable, bool LacksAnimal)
{
    public uint Id => Skin.Id;
    [Bind] public Sprite? Picture => Skin.SkinView;
    [Bind] public bool IsLegendary => Skin.Legendary;
    [Bind] public bool CanWear => IsShown && !IsWorn && !IsUnavailable && !LacksAnimal;
}
