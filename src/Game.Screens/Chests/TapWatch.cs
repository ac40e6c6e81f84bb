using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Chests;

/// <summary>Handles the taps of a player who watches a ceremony: a tap skips the running animation, or continues.</summary>
public sealed partial class TapWatch
{
    private bool _isTapped;

    /// <summary>The text that tells the effect of a tap; empty while an animation runs.</summary>
    [Bind, TextKey] public partial string HintKey { get; private set; } = "";

    public void Tap() => _isTapped = true;

    /// <summary>Waits for an animation, until it ends or the player taps.</summary>
    public async Task Pause(float seconds, CancellationToken life)
    {
        var end = Runtime.Current.Time.Now + seconds;
        _isTapped = false;
        await GameTask.Until(() => _isTapped || Runtime.Current.Time.Now >= end, life);
    }

    public async Task Wait(string hint, CancellationToken life)
    {
        (_isTapped, HintKey) = (false, hint);
        await GameTask.Until(() => _isTapped, life);
        HintKey = "";
    }
}
