using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>Keeps players from touching anything until it is disposed of; several may hold at the same time.</summary>
public sealed partial class InputBlock : IDisposable
{
    [Dependency] private partial Count Shared { get; }
    [Dependency] private static partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }

    /// <summary>Where this one counts; none when it holds nothing back, or does so no more.</summary>
    private Count? _count;

    private InputBlock(bool holds)
    {
        _count = holds ? Shared : null;
        _count?.Change(1);
    }

    /// <summary>Blocks all elements of screens; in a match it does nothing.</summary>
    public static InputBlock OutsideMatches() => new(!PlayerPreferencesVolatile.InGameplay);

    /// <summary>One that holds nothing back.</summary>
    public static InputBlock None() => new(holds: false);

    public void Dispose()
    {
        _count?.Change(-1);
        _count = null;
    }

    /// <summary>How many blocks hold. Those that are left when the game starts anew hold nothing any more.</summary>
    private sealed partial class Count : IDisposable
    {
        [Dependency] private partial EventSystem Events { get; }

        private int _holding;
        private bool _isOver;

        public void Change(int change)
        {
            if (_isOver)
                return;

            _holding += change;
            Events.Enabled = _holding == 0;
        }

        public void Dispose()
        {
            if (_holding > 0)
                Change(-_holding);

            _isOver = true;
        }
    }
}
