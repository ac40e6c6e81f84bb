/*
 * Drives the cosmetics screen by simulated taps to check trying on and wearing skins and putting
 * stickers into the deck. A test first answers the server routes it will need, then opens the
 * screen, taps its way to the result, and compares what is shown with the account's cat. Skin
 * cells and stickers are reached through TapOn, which lends them a name for the moment of the tap.
 */
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Screens.Cosmetics;
using Game.Screens.Stickers;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Cosmetics;

public sealed class CosmeticsTests : ScreenTest
{
    private DataCharacter Cat => CharacterRules.Find(Account, "cat")!;

    [Fact]
    public void A_skin_can_be_tried_on_and_worn_by_who_has_it()
    {
        Answer("metagame.characterHandler.changeCharSkin", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        var screen = Open<CosmeticsViewController>();
        Tap("Not found yet");
        Assert.Equal(2, screen.Skin);
        Assert.False(Shows("Equip"));

        TapOn<Bindings>(static card => card.Source is SkinCellViewModel { Id: 1 });
        // The tap only tries the skin on: the screen shows 1 while the account still wears 0.
        // Equip then brings the account to 1 as well.
        Assert.Equal((1, 0u), (screen.Skin, Cat.ActiveSkin));
        Tap("Equip");
        Assert.Equal((1, 1u), (screen.Skin, Cat.ActiveSkin));
    }

    [Fact]
    public void A_sticker_takes_the_place_of_another()
    {
        Answer("metagame.stickerHandler.markNotNew", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.stickerHandler.swapStickers", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Open<CosmeticsViewController>();
        Tap("Change");
        On<StickerDeckPopupController>();
        TapOn<MetagameStickerView>(static cell => cell.Sticker == "cat_skin0_type1");
        Tap("Equip");
        TapOn<MetagameStickerView>(static cell => cell.Sticker == "default_type1");
        Assert.Equal(["default_type0", "cat_skin0_type1", "default_type2"], Cat.StickerDeck);
        Wait(1);
        // Choosing a sticker and leaving without tapping a place in the deck must change nothing.
        TapOn<MetagameStickerView>(static cell => cell.Sticker == "cat_skin0_type0");
        Tap("Equip");
        GoBack();
        On<StickerDeckPopupController>();
        Assert.Equal(["default_type0", "cat_skin0_type1", "default_type2"], Cat.StickerDeck);
    }

    [Fact]
    public void A_sticker_shrinks_on_its_way_to_the_deck_also_in_upright_windows()
    {
        Answer("metagame.stickerHandler.markNotNew", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.stickerHandler.swapStickers", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Runtime.Get<Screen>().Resize(720, 1280);
        Open<CosmeticsViewController>();
        Tap("Change");
        TapOn<MetagameStickerView>(static cell => cell.Sticker == "cat_skin0_type1");
        Tap("Equip");
        Wait(0.5);
        // The finger's tap takes four frames, about 0.07 seconds, so the sticker is still in
        // flight when its scale is read 0.2 seconds later.
        new Finger(Runtime).Tap(Runtime.Scenes.FindAll<MetagameStickerView>().Last(static cell => cell.Sticker == "default_type1"));
        Wait(0.2);
        Assert.True(Find<RectTransform>("flying").GetComponentInChildren<MetagameStickerView>()!.RectTransform.LocalScale.X < 1.1f);
    }

    /// <summary>Taps a component that has no text by which <see cref="ScreenTest.Tap"/> could find it.</summary>
    private void TapOn<T>(Predicate<T> isMeant) where T : Component
    {
        // Last throws if nothing matches; of several matches, the last one found is tapped.
        Runtime.Scenes.FindAll<T>().Last(cell => isMeant(cell)).SceneObject.Name = "meant";
        Tap("meant");
        // Left in place, the name would make a later tap ambiguous.
        foreach (var cell in Runtime.Scenes.FindAll<T>().Where(static cell => cell.SceneObject.Name == "meant"))
            cell.SceneObject.Name = "";
    }
}
