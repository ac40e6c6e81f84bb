using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Platform.Device;
using Game.Platform.Preferences;

namespace Game.Metagame.Tutorials;

/// <summary>The player of the tutorial, who is known on this device alone until a server takes him over.</summary>
public static partial class LocalTutorialPlayer
{
    private const string Key = "local-player";

    [Dependency] private static partial RandomSource Random { get; }

    /// <summary>Brings the player, who is made when first asked for.</summary>
    /// <param name="owner">Knows the server that will take him over.</param>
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

    /// <summary>None for whoever has learnt the game elsewhere.</summary>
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

        /// <summary>The nodes of the upgrade tree that he has bought after the first one, which is a present.</summary>
        public string[] BoughtUpgrades { get; set; } = [];
        public int Wins { get; set; }
        public int Kills { get; set; }
    }
}
