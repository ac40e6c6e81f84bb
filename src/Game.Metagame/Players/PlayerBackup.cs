using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;

namespace Game.Metagame.Players;

/// <summary>A backup of the player's credentials, from which a new installation can restore the account.</summary>
public sealed class PlayerBackup(Player player)
{
    private readonly string _accessTokenKey = $"{player.Env}_accessToken";
    private readonly string _publicIdKey = $"{player.Env}_publicId";
    private readonly string _nameKey = $"{player.Env}_name";
    private readonly string _wasRecoveredKey = $"{player.Env}_recovered_from_backup";

    /// <summary>True if this installation has restored its account from the backup.</summary>
    public bool WasRecovered
    {
        get => PlayerPreferences.GetInt(_wasRecoveredKey, 0) == 1;
        set => PlayerPreferences.SetInt(_wasRecoveredKey, value ? 1 : 0);
    }

    /// <summary>True if there is an account to restore.</summary>
    public bool Exists => Settings.LoadEnabled && BackupPrefs.GetString(_accessTokenKey) is not ("" or Player.NotLinked);

    public string PublicId => BackupPrefs.GetString(_publicIdKey);

    public string Name => BackupPrefs.GetString(_nameKey);

    private static Config Settings => RemoteConfig.Get<Config>(Config.Section);

    public void Save(string playerName)
    {
        if (!Settings.SaveEnabled || !player.HasServerAccount)
            return;

        BackupPrefs.SetString(_accessTokenKey, player.AccessToken);
        BackupPrefs.SetString(_publicIdKey, player.PublicId);
        BackupPrefs.SetString(_nameKey, playerName);
    }

    public void Restore()
    {
        WasRecovered = true;
        player.Save(BackupPrefs.GetString(_accessTokenKey), PublicId);
    }

    public void Reset()
    {
        BackupPrefs.DeleteKey(_accessTokenKey);
        BackupPrefs.DeleteKey(_publicIdKey);
        BackupPrefs.DeleteKey(_nameKey);
    }

    /// <summary>Switches backups on and off remotely.</summary>
    public sealed class Config
    {
        public const string Section = "PlayerBackup";

        public bool SaveEnabled { get; set; }
        public bool LoadEnabled { get; set; }
    }
}
