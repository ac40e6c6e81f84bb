using Engine.Ui;
using Game.Platform.Preferences;

namespace Game.Screens.Navigation;

/// <summary>Blocks all touches until it is disposed of. Several blocks can hold at the same time.</summary>
public sealed partial class InputBlock : IDisposable
{
    [Dependency] private partial Count Shared { get; }
    [Dependency] private static partial PlayerPreferencesVolatile PlayerPreferencesVolatile { get; }

    /// <summary>The shared counter while this block holds; null otherwise.</summary>
    private Count? _count;

    private InputBlock(bool holds)
    {
        _count = holds ? Shared : null;
        _count?.Change(1);
    }

    /// <summary>Blocks all elements of screens. Does nothing during a match.</summary>
    public static InputBlock OutsideMatches() => new(!PlayerPreferencesVolatile.InGameplay);

    /// <summary>Creates a block without effect.</summary>
    public static InputBlock None() => new(holds: false);

    public void Dispose()
    {
        _count?.Change(-1);
        _count = null;
    }

    /// <summary>The number of blocks that hold. Blocks left over from before a restart of the game have no effect any more.</summary>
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
