using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Match.Skills;
using Game.Match.WorldHud;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Chests;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Characters;

/// <summary>The data that screens show about one animal of the game, whether the player has it or not.</summary>
/// <remarks>Expensive values are cached until something changes, so that players can browse the animals quickly.</remarks>
public sealed partial class ShownCharacter
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial MetagameInventoryClient Client { get; }
    [Dependency] private static partial AnimalLooks Looks { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial CharacterNumbers Numbers { get; }
    [Dependency] private static partial PrestigeConfigObject PrestigeLooks { get; }

    /// <summary>The shade of animals that the player lacks.</summary>
    public static readonly Color MissingTint = new(0.62f, 0.62f, 0.72f);

    private readonly Derived<CharacterObject?> _character;
    private readonly Derived<bool> _canGrow;
    private readonly Derived<CharacterStat?> _health, _damage, _speed;
    private readonly Derived<IReadOnlyList<CharacterSkill>> _skills;
    private readonly Derived<IReadOnlyList<CharacterWeapon>> _weapons;

    public ShownCharacter(string id)
    {
        Id = id;
        _character = new(() => Looks.Find(Id, Skin));
        _canGrow = new(() => UpgradeRules.CanBuyAnything(Caches.Account, Id, Caches.Clock.Now()));
        _health = new(() => Ask(Numbers.GetHealth));
        _damage = new(() => Ask(Numbers.GetDamage));
        _speed = new(() => Ask(Numbers.GetSpeed));
        _skills = new(() => Ask(Numbers.GetSkills) ?? []);
        _weapons = new(() => Ask(Numbers.GetWeapons) ?? []);
    }

    public string Id { get; }

    /// <summary>The animal, in the skin that the player has chosen for it.</summary>
    [Bind] public CharacterObject? Character => _character.Value;

    /// <summary>The number of the chosen skin.</summary>
    public uint Skin => Own.ActiveSkin;

    /// <summary>All skins of the animal, including those that the player lacks.</summary>
    public IEnumerable<CharacterObjectSkin> Skins =>
        Character is var shown && shown.Exists() ? shown.Skins.Where(skin => Caches.Account.Config.CharacterConfig.CharAndSkinExists(Id, skin.Id, Caches.Clock.Now())) : [];

    /// <summary>The animal's favourite weapon.</summary>
    [Bind] public SkillObject? Weapon => Looks.FindWeapon(Caches.Account, Id);

    [Bind] public string Title => Character is var shown && shown.Exists() ? shown.LocalizedName : "";

    /// <summary>The name as it stands within a sentence.</summary>
    public string Noun => Character is var shown && shown.Exists() ? shown.LocalizedNoun : "";

    /// <summary>The name by which animals are sorted; in Chinese its pronunciation.</summary>
    public string Reading => Character is var shown && shown.Exists() ? Localize($"{shown.NameKey}_reading") : "";

    [Bind] public string FightStyle => Character is var shown && shown.Exists() ? Localize(shown.FightStyleName) : "";

    [Bind] public CharacterStat? Health => _health.Value;
    [Bind] public CharacterStat? Damage => _damage.Value;
    [Bind] public CharacterStat? Speed => _speed.Value;
    [Bind] public IReadOnlyList<CharacterSkill> Skills => _skills.Value;
    [Bind] public IReadOnlyList<CharacterWeapon> Weapons => _weapons.Value;

    [Bind] public Sprite? Photo => Character is var shown && shown.Exists() ? shown.CharPhoto : null;

    /// <summary>A picture of the whole animal.</summary>
    [Bind] public Sprite? Figure => Character is var shown && shown.Exists() ? shown.CharPhotoCentered : null;

    /// <summary>Darkens animals that the player lacks.</summary>
    [Bind] public Color Tint => IsOwned ? Color.White : MissingTint;

    /// <summary>The colour of the animal's surroundings.</summary>
    [Bind] public Color Hue => Character is var shown && shown.Exists() ? shown.ColorLight : Color.White;

    /// <summary>A sentence about the animal's character.</summary>
    [Bind] public string Description => Character is var shown && shown.Exists() ? Localize(shown.Description) : "";

    [Bind] public bool IsOwned => Caches.InventoryCache.HasCharacter(Id);

    /// <summary>Whether the player takes the animal into the next match.</summary>
    [Bind] public bool IsSelected => Caches.InventoryCache.SelectedCharId == Id;

    [Bind] public bool IsNew => IsOwned && Own.IsNew;

    [Bind] public int Level => Own.LevelForUI;
    [Bind] public int Tokens => Own.CurrentAmountOfTokens;
    [Bind] public int TokensNeeded => Own.AmountOfTokensToUpgrade;
    [Bind] public bool IsReadyForAnUpgrade => IsOwned && Own.IsReadyForAnUpgrade;
    [Bind] public string BarText => Own.ReachedMaxLevel ? Localize("max", TextProcessingMode.AllUpperCase) : "";

    [Bind] public PrestigeTitle Prestige => Own.PrestigeTitle;

    /// <summary>The frame around its face for the prestige title; none without a title.</summary>
    [Bind] public Sprite? PrestigeFrame => PrestigeLooks[Prestige].Frame;

    [Bind] public Sprite? PrestigeBackground => PrestigeLooks[Prestige].Background;
    [Bind] public Sprite? Face => Character is var shown && shown.Exists() ? shown.CharFace : null;
    [Bind] public int Trophies => Own.Trophies;
    [Bind] public int SeasonMaxTrophies => Own.SeasonMaxTrophies;
    [Bind] public int TierMin => Caches.Account.Config.TrophyRoadConfig.GetTrophiesInterval(Own.TrophyRoadClaimed).From;
    [Bind] public int TierMax => Caches.Account.Config.TrophyRoadConfig.GetTrophiesInterval(Own.TrophyRoadClaimed).To;
    [Bind] public int PrizesToClaim => IsOwned ? Caches.Account.Config.TrophyRoadConfig.RewardsToClaim(Own.SeasonMaxTrophies, Own.TrophyRoadClaimed, out _) : 0;

    /// <summary>Whether the animal has a trophy road. Roads open after the tutorial.</summary>
    [Bind] public bool HasRoad => IsOwned && Caches.PlayerCache.TutorialStep.IsComplete;

    /// <summary>The next reward on the animal's own road.</summary>
    [Bind]
    public Sprite? Prize
    {
        get
        {
            Caches.Account.Config.TrophyRoadConfig.RewardsToClaim(Own.SeasonMaxTrophies, Own.TrophyRoadClaimed, out var next);
            return next is { Rewards: [var reward, ..] } ? Pictures.Draw(reward, Id).Picture : null;
        }
    }

    /// <summary>The first league whose chests contain the animal.</summary>
    [Bind] public int League => Own.League;

    [Bind] public bool IsEarlyAccess => !IsOwned && Caches.InventoryCache.IsCharEarlyAccess(Id);

    /// <summary>The heading above <see cref="FoundAt"/>.</summary>
    [Bind] public string HowToFindKey => IsEarlyAccess ? "scheduled_early_access_char" : "can_be_found";

    /// <summary>Where the player can find the animal.</summary>
    [Bind]
    public string FoundAt => IsEarlyAccess
        ? Localize("scheduled_early_access_char_how_to_obtain")
        : ChestTexts.DescribeSource(League);

    /// <summary>Whether chests of the player's league can contain the animal.</summary>
    [Bind] public bool IsWithinReach => Caches.PlayerCache.League >= League;

    [Bind]
    public PedestalState PedestalState => IsOwned ? PedestalState.Mastery
        : IsEarlyAccess ? PedestalState.EarlyAccess
        : IsWithinReach ? PedestalState.NotFound
        : PedestalState.FoundAt;

    /// <summary>The text on the pedestal of an animal that the player lacks.</summary>
    [Bind] public string Plate => IsEarlyAccess ? Localize("scheduled_early_access_char") : Localize("league_n", League);

    /// <summary>Whether the player can unlock the animal with treats. Then their number is shown.</summary>
    [Bind] public bool ShowsTreats => !IsOwned && Caches.FeatureToggleCache.FeatureStatus.UseTreats && TreatsNeeded > 0;

    [Bind] public int Treats => Own.Treats;
    [Bind] public int TreatsNeeded => Caches.Account.Config.CharacterConfig.GetAmountOfTreatsToUnlock(Id);
    [Bind] public bool IsReadyToUnlock => ShowsTreats && Own.IsReadyToUnlock;

    /// <summary>Whether a request to unlock the animal is unanswered.</summary>
    [Bind] public bool IsOnItsWay => Client.IsUnlocking(Id);

    /// <summary>Whether the player can get the animal only from chests, the season or offers.</summary>
    [Bind] public bool MustBeFound => !IsOwned && !IsReadyToUnlock;

    /// <summary>Whether the animal's next upgrade is discounted now.</summary>
    [Bind] public bool IsOnUpgradeMania => IsOwned && Caches.ScheduledDiscountCache.GetNextUpgradeManiaDiscount(Id) > 0;

    /// <summary>The number of levels and upgrades that the player can buy now.</summary>
    [Bind]
    public int UpgradesAvailable => IsOwned
        ? Caches.InventoryCache.GetCharacterUpgrade(Id).GetLevelsAvailable(Caches.Account.Config.CharacterUpgradeConfig, Own.Amount, Caches.PlayerCache.Gold)
        : 0;

    /// <summary>Whether the player can afford an upgrade: a node, or a whole level.</summary>
    [Bind] public bool CanGrow => _canGrow.Value;

    /// <summary>The number of free places for which the player has a suitable item.</summary>
    [Bind] public int PlacesToFill => IsOwned ? Caches.LoadoutCache.CountPlacesToFill(Id) : 0;

    /// <summary>The number of unspent weapon points.</summary>
    [Bind] public int WeaponPoints => IsOwned ? WeaponUpgrades.Sum(static weapon => (int)weapon.WeaponPointsAvailable) : 0;

    /// <summary>Whether the animal could carry an item and never had one.</summary>
    public bool AwaitsFirstItem => PlacesToFill > 0 && Caches.LoadoutCache.GetLoadoutByChar(Id).ItemKeys.Count == 0;

    /// <summary>Whether the animal has a weapon point and none was ever spent.</summary>
    public bool AwaitsFirstPoint => WeaponPoints > 0 && WeaponUpgrades.All(static weapon => weapon.Skills.Values.All(static spent => spent == 0));

    /// <summary>The number of pages about the animal with something to do: its levels, its items, and each of its weapons.</summary>
    [Bind]
    public int ThingsToDo => IsOwned
        ? (CanGrow ? 1 : 0) + (PlacesToFill > 0 ? 1 : 0) + WeaponUpgrades.Count(static weapon => weapon.WeaponPointsAvailable > 0)
        : 0;

    /// <summary>
    /// Computes the animal's values in advance. They depend on all its abilities, and would delay the first screen that shows them.
    /// </summary>
    public void Study() => _ = (Health, Damage, Speed, Skills, Weapons);

    private IEnumerable<WeaponUpgrade> WeaponUpgrades => Enum.GetValues<WeaponNumber>().Select(Caches.InventoryCache.GetCharacterUpgrade(Id).GetWeapon);

    private T? Ask<T>(Func<CharacterObject, T> ask) where T : class => Character is var animal && animal.Exists() ? ask(animal) : null;

    private MetagameCharacter Own => field ??= new(Caches.Account, Id);
}
