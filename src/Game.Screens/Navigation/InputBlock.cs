using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>Keeps players from touching anything until it is disposed of; several may hold at the same time.</summary>
public sealed partial class InputBlock : IDisposable
{
    [Dependency] private partial Count Shared { get; }
    [Dependency] private static partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }

    private bool _holds;

    private InputBlock(bool holds)
    {
        _holds = holds;
        if (holds)
            Shared.Change(1);
    }

    /// <summary>Blocks all elements of screens; in a match it does nothing.</summary>
    public static InputBlock OutsideMatches() => new(!PlayerPreferencesVolatile.InGameplay);

    /// <summary>One that holds nothing back.</summary>
    public static InputBlock None() => new(holds: false);

    public void Dispose()
    {
        if (!_holds)
            return;

        _holds = false;
        Shared.Change(-1);
    }

    /// <summary>How many blocks hold.</summary>
    private sealed partial class Count
    {
        [Dependency] private partial EventSystem Events { get; }

        private int _holding;

        public void Change(int change)
        {
            _holding += change;
            Events.Enabled = _holding == 0;
        }
    }
}
