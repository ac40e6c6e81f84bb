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

    /// <summary>The character selected for matches.</summary>
    public string SelectedCharId => Data.SelectedCharId;

    /// <summary>The character whose screens are open; null if none are.</summary>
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

    /// <summary>Weapons with a new distribution of points that has not been sent to the server.</summary>
    public IReadOnlyCollection<(string CharId, string WeaponId)> CharacterUpgradeChanges => _changedWeapons;

    /// <summary>True if players select characters from a list instead of the ring: during
    /// the tutorial, in an A/B test, and later if the player prefers it.</summary>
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

    /// <summary>A character, which may still be locked; null if the account has no entry for it.</summary>
    public MetagameCharacter? GetMetagameCharacter(string charId) => CharacterRules.Find(Account, charId) == null ? null : new MetagameCharacter(Account, charId);

    /// <summary>The character or item that a reward's tokens upgrade; null if the player lacks it, or it is drawn at random.</summary>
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

    /// <inheritdoc cref="CharacterRules.HasSkin"/>
    public bool HasSkin(string charId, uint skinId) => CharacterRules.HasSkin(Account, charId, skinId);

    /// <inheritdoc cref="CharacterRules.KeepsSkin"/>
    public bool KeepsSkin(string charId, uint skinId) => CharacterRules.KeepsSkin(Account, charId, skinId);

    public bool HasPrimalInstinct(string primalInstinctId, string charId) => CharacterRules.HasPrimalInstinct(Account, charId, primalInstinctId);

    public bool IsCharEarlyAccess(string characterKey) => Config.CharacterConfig.IsCharEarlyAccess(characterKey, Clock.Now());

    public bool IsCharEnabled(string charKey) => Config.CharacterConfig.CharExists(charKey, Clock.Now());

    public bool HasAllCharacters() => CharacterRules.HasAll(Account);

    /// <summary>The number of characters in the game.</summary>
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

    /// <summary>A character's upgrades, or their initial state.</summary>
    public CharacterUpgrade GetCharacterUpgrade(string charId)
    {
        Changes.Read();
        return UpgradeRules.Get(Account, charId);
    }

    public bool HasReachFirstMiniUpgrade(string charId) => GetCharacterUpgrade(charId).Upgrades.LevelsReached.Contains(TutorialConstants.FirstUpgrade);

    /// <summary>True if the character has the tokens for its next level.</summary>
    public bool IsCharReadyForAnUpgrade(string charId) => GetMetagameCharacter(charId)?.IsReadyForAnUpgrade == true;

    /// <summary>Applies the server's result of a purchase.</summary>
    /// <param name="levelReached">The purchased node.</param>
    /// <param name="levelsUnlocked">The nodes that it has unlocked. Screens highlight all of them for a short time.</param>
    public void UpdateCharacterUpgrade(string charId, CharacterUpgradeAnswer answer, string levelReached, IReadOnlyList<string> levelsUnlocked)
    {
        _recentUpgrades[charId] = new RecentUpgrade(levelReached, levelsUnlocked, Clock.Now() + RecentSeconds);
        KeepPoints(() => UpgradeRules.TakeOver(Account, charId, answer, Clock.Now()));
    }

    /// <summary>Applies data from the server, but keeps the player's distribution of weapon points that has not been sent yet.</summary>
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

    /// <summary>The last purchased node of a character and the nodes that it unlocked, for a short time.</summary>
    public (string LevelReached, IReadOnlyList<string> LevelsUnlocked) GetRecentUpgrade(string charId)
    {
        Changes.Read();
        return _recentUpgrades.GetValueOrDefault(charId) is { } recent && Clock.Now() < recent.ExpiresAt ? (recent.LevelReached, recent.LevelsUnlocked) : ("", []);
    }

    /// <summary>Whether the upgrade tree has points for a weapon that the player has not received yet.</summary>
    public bool HasMorePoints(string charId, WeaponNumber number)
    {
        var weapon = GetCharacterUpgrade(charId).GetWeapon(number);
        return weapon.UsedPoints + weapon.WeaponPointsAvailable < Config.CharacterUpgradeConfig.GetMaxPoints(number);
    }

    public bool CanIncreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).CanIncreaseAttribute(attributeName, Config.CharacterUpgradeConfig);

    public bool CanDecreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).CanDecreaseAttribute(attributeName);

    /// <summary>Spends a weapon point. The server is told when the player has finished.</summary>
    public bool IncreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).IncreaseAttribute(attributeName, Config.CharacterUpgradeConfig) && NoteChange(charId, weaponId);

    /// <summary>Takes a weapon point back. The server is told when the player has finished.</summary>
    public bool DecreaseWeaponAttribute(string charId, string weaponId, string attributeName) =>
        GetCharacterUpgrade(charId).GetWeapon(weaponId).DecreaseAttribute(attributeName) && NoteChange(charId, weaponId);

    /// <summary>The characters with unclaimed rewards on their mastery roads, lowest reward first.</summary>
    public List<string> GetAllRewardsToCollect() =>
    [
        .. from character in Data.Characters
           let next = TrophyRoadRules.FindNextReward(Account, character)
           where next != null
           orderby next.Trophies
           select character.Id,
    ];

    /// <summary>True if a reward of a character's mastery road can be claimed. Rewards count from 0.</summary>
    public bool IsCharacterRewardCollectible(string characterId, int rewardIndex) =>
        CharacterRules.Find(Account, characterId) is { } character
        && Config.TrophyRoadConfig.CharacterItems.Where(static item => item.Rewards.Count > 0).ElementAtOrDefault(rewardIndex) is { } item
        && TrophyRoadRules.IsCollectible(character, item);

    /// <summary>The characters that had at least this number of trophies at the end of the last season.</summary>
    public List<MetagameCharacter> GetSeasonResetCharacters(int seasonThreshold) => GetAllCharacters().FindAll(character => character.PreviousSeasonTrophies >= seasonThreshold);

    /// <summary>Sorts characters for menus: by trophies, then by the league that gives them.</summary>
    /// <param name="getId">Returns the character id of an entry.</param>
    /// <param name="forcedFirstChar">The character to put first.</param>
    /// <param name="selectedFirst">True to put the selected character before the others.</param>
    /// <param name="foundCharactersFirst">True to put the player's characters before locked ones.</param>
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

    /// <summary>True if the selected character has a prestige title that the player has not been shown.</summary>
    public bool HasReachedNewPrestigeTitle() =>
        GetSelectedCharacter() is { } character
        && Enum.GetValues<PrestigeTitle>().LastOrDefault(title => PlayerPreferences.IsPrestigeTitleUnlocked(character.Id, title)) < character.PrestigeTitle;

    /// <summary>Marks the present titles of all characters as shown. Lost titles are unmarked, so that they are shown again when regained.</summary>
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

    /// <summary>Replaces the default character of a new player by the chosen one.</summary>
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

    /// <summary>Returns the unsent changes and clears the list.</summary>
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

    /// <summary>Decides at random, once, in which order the player will win the other two starter animals.</summary>
    private void ChooseStarters()
    {
        if (PlayerPreferences.CharacterSecond.Length == 0)
        {
            var first = PlayerPreferences.CharacterFirst is { Length: > 0 } chosen ? chosen : TutorialConstants.InitialCharacters.FirstOrDefault(HasCharacter, TutorialConstants.InitialCharacters[0]);
            var others = TutorialConstants.InitialCharacters.Where(charId => charId != first).ToArray();
            if (Runtime.Current.Random.Next(2) == 0)
                Array.Reverse(others);

            // A starter that the player already has, for instance from playing on another device, comes first.
            others = [.. others.OrderByDescending(HasCharacter)];
            (PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird) = (others[0], others[1]);
        }

        Config.TrophyRoadConfig.SetupLockedChars(PlayerPreferences.CharacterSecond, PlayerPreferences.CharacterThird);
    }

    private sealed record RecentUpgrade(string LevelReached, IReadOnlyList<string> LevelsUnlocked, long ExpiresAt);
}
