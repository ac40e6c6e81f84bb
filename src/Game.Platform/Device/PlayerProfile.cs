/*
 * Keeps one id in memory and in PreferenceStore under Key. PlayerInfo loads it on demand, and
 * stores a change before the listeners hear of it.
 */
namespace Game.Platform.Device;

/// <summary>The player's id, which several modules share.</summary>
public static partial class PlayerProfile
{
    [Dependency] private static partial PlayerInfo Shared { get; }

    private const string Key = "Vrel.Core.PlayerProfile.PlayerId";

    public static event Action PlayerIdChanged
    {
        add => Shared.Changed += value;
        remove => Shared.Changed -= value;
    }

    /// <summary>The player's id; empty until it is known. An empty id never replaces a known id.</summary>
    public static string PlayerId
    {
        get => Shared.Value;
        set => Shared.Value = value;
    }

    private sealed partial class PlayerInfo
    {
        [Dependency] private partial PreferenceStore Preferences { get; }

        private string _currentInfo = "";

        public event Action? Changed;

        public string Value
        {
            // An empty field means that no id is loaded yet, so each read asks the store until it
            // returns one.
            get => _currentInfo.Length > 0 ? _currentInfo : _currentInfo = Preferences.GetString(Key);
            set
            {
                // Comparing with Value instead of the field loads the stored id first, so setting
                // that same id again raises no event.
                if (value.Length == 0 || value == Value)
                    return;

                _currentInfo = value;
                Preferences.SetString(Key, value);
                Preferences.Save();
                Changed?.Invoke();
            }
        }
    }
}
