using Engine.Ui;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;

namespace Game.Screens.Home;

/// <summary>Home: the player's animal, and the ways to everything else.</summary>
[Screen, Page, ShowsWallet(WalletPanels.Common | WalletPanels.Settings)]
public sealed partial class MainMenuController : ViewControllerImplementation<MainMenuView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    [Bind] public string Name => Caches.PlayerCache.Name;
    [Bind] public int Trophies => Caches.PlayerCache.Trophies;

    /// <summary>The animal with which the player goes into his next match.</summary>
    [Bind]
    public CharacterObject? Animal =>
        Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    [Sample] private static void Sample(Account.PlayerAccount account) => account.Wallet.EarnGold(12480);

    /// <summary>From here there is no way further back.</summary>
    protected override void OnBackPressed()
    {
    }
}
