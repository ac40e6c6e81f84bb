namespace Game.Platform.Device;

/// <summary>The player's id as the maker's modules share it.</summary>
public static class PlayerProfile
{
    private const string Key = "Vrel.Core.PlayerProfile.PlayerId";

    public static event Action PlayerIdChanged
    {
        add => Runtime.Current.Get<PlayerInfo>().Changed += value;
        remove => Runtime.Current.Get<PlayerInfo>().Changed -= value;
    }

    /// <summary>Empty until it is known; an empty id never replaces a known one.</summary>
    public static string PlayerId
    {
        get => Runtime.Current.Get<PlayerInfo>().Value;
        set => Runtime.Current.Get<PlayerInfo>().Value = value;
    }

    private sealed class PlayerInfo
    {
        private string _currentInfo = "";

        public event Action? Changed;

        public string Value
        {
            get => _currentInfo.Length > 0 ? _currentInfo : _currentInfo = PreferenceStore.Current.GetString(Key);
            set
            {
                if (value.Length == 0 || value == Value)
                    return;

                _currentInfo = value;
                PreferenceStore.Current.SetString(Key, value);
                PreferenceStore.Current.Save();
                Changed?.Invoke();
            }
        }
    }
}
