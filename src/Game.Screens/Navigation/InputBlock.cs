using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>Keeps players from touching anything until it is disposed of; several may hold at the same time.</summary>
public sealed class InputBlock : IDisposable
{
    private bool _holds;

    private InputBlock(bool holds)
    {
        _holds = holds;
        if (holds)
            Runtime.Current.Get<Count>().Change(1);
    }

    /// <summary>Blocks all elements of screens; in a match it does nothing.</summary>
    public static InputBlock OutsideMatches() => new(!PlayerPreferencesVolatile.Current.InGameplay);

    /// <summary>One that holds nothing back.</summary>
    public static InputBlock None() => new(holds: false);

    public void Dispose()
    {
        if (!_holds)
            return;

        _holds = false;
        Runtime.Current.Get<Count>().Change(-1);
    }

    /// <summary>How many blocks hold.</summary>
    private sealed class Count
    {
        private int _holding;

        public void Change(int change)
        {
            _holding += change;
            Runtime.Current.Get<EventSystem>().Enabled = _holding == 0;
        }
    }
}
