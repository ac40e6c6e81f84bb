using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.Characters;

/// <summary>The player's characters, with their levels, skins and upgrades.</summary>
public sealed class MetagameInventoryCache(MetagameCacheCollection caches) : MetagameCache<MetagameInventoryCache, DataInventory>(caches), ICharacterOwnership
{
    private const long RecentSeconds = 3;

    private readonly Dictionary<string, RecentUpgrade> _recentUpgrades = [];
    private readonly HashSet<(string CharId, string WeaponId)> _changedWeapons = [];
    private string? _editingCharId;

    /// <summary>The character that comes along into matches.</summary>
    public string SelectedCharId => Data.SelectedCharId;

    /// <summary>The character whose screens are open.</summary>
    public string? EditingCharId
    {
        get
        {
            Changes.Read();
            return _editingCharId;
        }
        set
        {
            _editingCharId = value;
            Changes.Raise();
        }
    }

    /// <summary>The weapons whose points the player has spread in another way than the server knows.</summary>
    public IReadOnlyCollection<(string CharId, string WeaponId)> CharacterUpgradeChanges => _changedWeapons;

    /// <summary>The player chooses animals from a list, not from the ring: while he still learns the game, in a test, and for as long as he likes after that.</summary>
    public bool IsNewSelectionMenu => !MayChooseSelectionMenu || PlayerPreferences.SeesAnimalsAsCards;

    public bool MayChooseSelectionMenu => Caches.PlayerCache.TutorialStep.IsComplete && !Account.IsAbTestFeatureOn("selection_menu_2d");

    public bool UpgradeAllEnabled => UpgradeRules.IsUpgradeAllEnabled(Account);

    public MetagameCharacter? CharWithMostTrophies => GetAllCharacters().MaxBy(static character => character.Trophies);

    public override void UpdateCache(DataInventory? data)
    {
        _changedWeapons.Clear();
        base.UpdateCache(data);
        ChooseStarters();
    }

    /// <summary>What is known of a character, which the player may still lack; none of one that he has never met.</summary>
    public MetagameCharacter? GetMetagameCharacter(string charId) => CharacterRules.Find(Account, charId) == null ? null : new MetagameCharacter(Account, charId);

    /// <summary>What the tokens of a reward improve; none where the player lacks it, or chance decides.</summary>
    public IUpgradable? GetUpgradable(Reward reward) => reward switch
    {
        { IsSpecificCharacter: true } when HasCharacter(reward.Type) => GetMetagameCharacter(reward.Type),
        { IsItem: true, IsRandomReward: false } => Caches.ItemCache.GetItem(reward.Type, reward.ReceiverChar),
        _ => null,
    };

    public bool HasCharacter(string characterKey) => CharacterRules.Has(Account, characterKey);

    public MetagameCharacter? GetSelectedCharacter() => GetMetagameCharacter(SelectedCharId);

    public List<MetagameCharacter> GetAllCharacters() => [.. Data.Characters.Select(character => new MetagameCharacter(Account, character.Id))];

    public List<MetagameCharacter> GetUnlockedCharacters() => GetAllCharacters().FindAll(static character => character.IsUnlocked);

    public List<string> GetUnlockedCharactersKeys() => GetUnlockedCharacters().ConvertAll(static character => character.Id);

    public bool HasSkin(string charId, uint skinId) => CharacterRules.HasSkin(Account, charId, skinId);

    public bool HasPrimalInstinct(string primalInstinctId, string charId) => CharacterRules.HasPrimalInstinct(Account, charId, primalInstinctId);

    public bool IsCharEarlyAccess(string characterKey) => Config.CharacterConfig.IsCharEarlyAccess(characterKey, Clock.Now());

    public bool IsCharEnabled(string charKey) => Config.CharacterConfig.CharExists(charKey, Clock.Now());

    public bool HasAllCharacters() => GetCharactersQuantity() == Data.Characters.Count;

    /// <summary>How many characters there are in the game.</summary>
    public int GetCharactersQuantity() => Config.CharacterConfig.Chars.Count;

    public void SetCharacter(string charId)
    {
        if (IsOwned(charId))
            CharacterRules.Select(Account, charId);
    }

    public void ChangeCharacterActiveSkin(string charId, uint skinId)
    {
        if (IsOwned(charId))
            CharacterRules.Wear(Account, charId, skinId);
    }

    public void MarkCharNotNew(string charId)
    {
        if (IsOwned(charId))
            CharacterRules.See(Account, charId);
    }

    /// <summary>How far a character's upgrades have come; one without any stands at the beginning.</summary>
    public CharacterUpgrade GetCharacterUpgrade(string charId)
    {
        Changes.Read();
        return UpgradeRules.Get(Account, charId);
    }

    public bool HasReachFirstMiniUpgrade(string charId) => GetCharacterUpgrade(charId).Upgrades.LevelsReached.Contains(TutorialConstants.FirstUpgrade);

    /// <summary>The character has the tokens of its next level.</summary>
    public bool IsCharReadyForAnUpgrade(string charId) => GetMetagameCharacter(charId)?.IsReadyForAnUpgrade == true;

    /// <summary>Takes over what the server made of a character after a purchase.</summary>
    /// <param name="levelReached">What was bought.</param>
    /// <param name="levelsUnlocked">What that has opened. For a moment, screens show both as news.</param>
    public void UpdateCharacterUpgrade(string charId, CharacterUpgradeAnswer answer, string levelReached, IReadOnlyList<string> levelsUnlocked)
    {
        _recentUpgrades[charId] = new RecentUpgrade(levelReached, levelsUnlocked, Clock.Now() + RecentSeconds);
        KeepPoints(() => UpgradeRules.TakeOver(Account, charId, answer, Clock.Now()));
    }

    /// <summary>Takes over what the server says of characters. Points that the player has spread since then, and not sent, stay where they are.</summary>
    internal void KeepPoints(Action takeOver)
    {
        using var _ = Account.Hold();
        var spread = _changedWeapons.Select(change => (change.CharId, Weapon: GetCharacterUpgrade(change.CharId).GetWeapon(change.WeaponId).Clone())).ToArray();
        takeOver();
        foreach (var (charId, own) in spread)
        {
            var weapon = GetCharacterUpgrade(charId).GetWeapon(own.WeaponId);
            var left = (int)weapon.WeaponPointsAvailable + weapon.UsedPoints - own.UsedPoints;
            if (left < 0)
                continue;

            weapon.Skills.Clear();
            weapon.Skills.Add(own.Skills);
            weapon.WeaponPointsAvailable = (uint)left;
        }
    }

    /// <summary>What the player has just bought for a character, and what that has opened.</summary>
    public (string LevelReached, IReadOnlyList<string> LevelsUnlocked) GetRecentUpgrade(string charId)
    {
        Changes.Read();
        return _recentUpgrades.GetValueOrDefault(charId) is { } recent && Clock.Now() < recent.ExpiresAt ? (recent.LevelReached, recent.LevelsUnlocked) : ("", []);
    }

    public bool CanIncreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).CanIncreaseAttribute(attributeName, Config.CharacterUpgradeConfig);

    public bool CanDecreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).CanDecreaseAttribute(attributeName);

    /// <summary>Spends a point of a weapon. The server hears of it once the player has finished.</summary>
    public bool IncreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).IncreaseAttribute(attributeName, Config.CharacterUpgradeConfig) && NoteChange(charId, weaponId);

    /// <summary>Takes a point back. The server hears of it once the player has finished.</summary>
    public bool DecreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).DecreaseAttribute(attributeName) && NoteChange(charId, weaponId);

    /// <summary>The characters for which a reward of the mastery road waits, the one with the lowest first.</summary>
    public List<string> GetAllRewardsToCollect() =>
    [
        .. from character in Data.Characters
           let next = TrophyRoadRules.FindNextReward(Account, character)
           where next != null
           orderby next.Trophies
           select character.Id,
    ];

    /// <summary>True when the n-th reward of a character's mastery road, counted from 0, waits for the player.</summary>
    public bool IsCharacterRewardCollectible(string characterId, int rewardIndex) =>
        CharacterRules.Find(Account, characterId) is { } character
        && Config.TrophyRoadConfig.CharacterItems.Where(static item => item.Rewards.Count > 0).ElementAtOrDefault(rewardIndex) is { } item
        && TrophyRoadRules.IsCollectible(character, item);

    /// <summary>Those who ended the last season with as many trophies.</summary>
    public List<MetagameCharacter> GetSeasonResetCharacters(int seasonThreshold) => GetAllCharacters().FindAll(character => character.PreviousSeasonTrophies >= seasonThreshold);

    /// <summary>Puts characters into the order of the menus: by trophies, and then by the leagues that give them.</summary>
    /// <param name="getId">The id of a character, whatever stands for it in the menu.</param>
    /// <param name="forcedFirstChar">Stands before all others.</param>
    /// <param name="selectedFirst">The one that the player takes into matches follows.</param>
    /// <param name="foundCharactersFirst">Those that the player has come before those that he lacks.</param>
    public List<T> SortedCharacterObjects<T>(IEnumerable<T> allChars, Func<T, string> getId, string? forcedFirstChar, bool selectedFirst, bool foundCharactersFirst) =>
    [
        .. from character in allChars
           let charId = getId(character)
           let known = GetMetagameCharacter(charId)
           orderby charId == forcedFirstChar descending,
               foundCharactersFirst && known is { IsUnlocked: true } descending,
               selectedFirst && charId == SelectedCharId descending,
               known?.Trophies ?? 0 descending,
               Config.CharacterConfig.GetCharLeague(charId)
           select character,
    ];

    /// <summary>The selected character has a prestige title that has not been celebrated.</summary>
    public bool HasReachedNewPrestigeTitle() =>
        GetSelectedCharacter() is { } character
        && Enum.GetValues<PrestigeTitle>().LastOrDefault(title => PlayerPreferences.IsPrestigeTitleUnlocked(character.Id, title)) < character.PrestigeTitle;

    /// <summary>Every title that a character has counts as celebrated; one that it has lost can be celebrated again.</summary>
    public void SetupHasSeenPrestigeAnimations()
    {
        var isReached = PlayerPreferences.HaveEverReachedAPrestigeTitle();
        foreach (var character in GetAllCharacters())
        {
            foreach (var title in Enum.GetValues<PrestigeTitle>())
            {
                if (isReached && character.PrestigeTitle >= title)
                    PlayerPreferences.UnlockPrestigeTitle(character.Id, title);
                else
                    PlayerPreferences.ResetPrestigeTitle(character.Id, title);
            }
        }
    }

    /// <summary>Gives a new player the character that he has chosen, in place of the one with which he began.</summary>
    public void SetupInitialCharacter(string charId)
    {
        if (Data.Characters.FirstOrDefault() is { } character)
        {
            (character.Id, character.IsUnlocked) = (charId, true);
            Account.Inventory.Touch();
        }

        (PlayerPreferences.CharacterFirst, PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird) = (charId, "", "");
        ChooseStarters();
    }

    /// <summary>Whatever the player changes from now on is to be sent as well.</summary>
    internal (string CharId, string WeaponId)[] TakeChanges()
    {
        (string, string)[] changes = [.. _changedWeapons];
        _changedWeapons.Clear();
        return changes;
    }

    internal bool NoteChange(string charId, string weaponId)
    {
        _changedWeapons.Add((charId, weaponId));
        Changes.Raise();
        return true;
    }

    private bool IsOwned(string charId)
    {
        if (HasCharacter(charId))
            return true;

        Log.Error($"no char [{charId}]");
        return false;
    }

    /// <summary>Decides once in which order a new player wins the starters that he did not choose.</summary>
    private void ChooseStarters()
    {
        if (PlayerPreferences.CharacterSecond.Length == 0)
        {
            var first = PlayerPreferences.CharacterFirst is { Length: > 0 } chosen ? chosen : TutorialConstants.InitialCharacters.FirstOrDefault(HasCharacter, TutorialConstants.InitialCharacters[0]);
            var others = TutorialConstants.InitialCharacters.Where(charId => charId != first).ToArray();
            if (Runtime.Current.Random.Next(2) == 0)
                Array.Reverse(others);

            // On another device, the player may have won one of them already.
            others = [.. others.OrderByDescending(HasCharacter)];
            (PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird) = (others[0], others[1]);
        }

        Config.TrophyRoadConfig.SetupLockedChars(PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird);
    }

    private sealed record RecentUpgrade(string LevelReached, IReadOnlyList<string> LevelsUnlocked, long ExpiresAt);
}
