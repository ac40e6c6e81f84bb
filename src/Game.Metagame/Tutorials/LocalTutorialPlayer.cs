using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Platform.Device;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>The player of the tutorial. Stored on this device only, until a real server creates an account.</summary>
public static partial class LocalTutorialPlayer
{
    private const string Key = "local-player";

    [Dependency] private static partial RandomSource Random { get; }

    /// <summary>Loads the player, or creates one.</summary>
    /// <param name="owner">The credentials for the server that will later create the account.</param>
    public static SyncPlayer FetchPlayer(Player owner)
    {
        if (Find(owner) is { } known)
            return known;

        var player = new SyncPlayer
        {
            Id = Guid.NewGuid().ToString(),
            Name = Localize("player"),
            Locale = Region.Id is { Length: > 0 } region ? region : "XX",
            Gold = TutorialConstants.InitialGold,
            Gems = TutorialConstants.InitialGems,
            SelectedCharId = TutorialConstants.InitialCharacters[Random.Next(TutorialConstants.InitialCharacters.Length)],
        };
        SaveLocalPlayer(owner, player);
        return player;
    }

    /// <summary>Loads the player; null if the player has not played the tutorial on this device.</summary>
    public static SyncPlayer? Find(Player owner) => PlayerPreferences.GetObject<SyncPlayer>(owner.KeyOf(Key)) is { Id.Length: > 0 } known ? known : null;

    public static void SaveLocalPlayer(Player owner, SyncPlayer player) => PlayerPreferences.SetObject(owner.KeyOf(Key), player);

    public static void ResetPlayer(Player owner) => PlayerPreferences.SetString(owner.KeyOf(Key), "");

    public sealed record SyncPlayer
    {
        public string Id { get; set; } = "";
        public string Name { get; set; } = "";
        public string Locale { get; set; } = "";
        public int Trophies { get; set; }
        public int Gold { get; set; }
        public int Gems { get; set; }
        public string SelectedCharId { get; set; } = "";
        public MetagameTutorialStepType TutorialStep { get; set; }
        public bool Chest { get; set; }
        public int CharAmount { get; set; } = 1;
        public int CharLevel { get; set; }
        public uint[] WeaponsDamageUpgrade { get; set; } = new uint[3];

        /// <summary>The nodes of the upgrade tree that the player has bought, without the first, which is free.</summary>
        public string[] BoughtUpgrades { get; set; } = [];
        public int Wins { get; set; }
        public int Kills { get; set; }
    }
}
