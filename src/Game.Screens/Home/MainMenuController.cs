using Engine.Ui;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Navigation;

namespace Game.Screens.Home;

/// <summary>Home: the player's animal, and the ways to everything else.</summary>
[Screen, Page]
public sealed partial class MainMenuController : ViewControllerImplementation<MainMenuView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    [Bind] public string Name => Caches.PlayerCache.Name;
    [Bind] public int Trophies => Caches.PlayerCache.Trophies;
    [Bind] public int Gold => Caches.PlayerCache.Gold;
    [Bind] public int Gems => Caches.PlayerCache.Gems;

    /// <summary>The animal with which the player goes into his next match.</summary>
    [Bind]
    public CharacterObject? Animal =>
        Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    [Bind] public Game.Match.Skills.SkillObject? Weapon => Assets.Load<Game.Match.Skills.SkillsConfigObject>("SkillsConfigData")!.SkillObjects.First(static skill => skill.Category == Game.Match.Skills.SkillCategory.Bow);

    [Sample] private static void Sample(Account.PlayerAccount account)
    {
        account.Wallet.EarnGold(12480);
        Account.Characters.CharacterRules.Earn(account, "cat", 40);
        Account.Characters.CharacterRules.Select(account, "cat");
    }

    /// <summary>From here there is no way further back.</summary>
    protected override void OnBackPressed()
    {
    }
}
