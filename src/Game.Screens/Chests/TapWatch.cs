using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Chests;

/// <summary>Follows the taps of somebody who watches a ceremony: each leads on, or hurries what still moves.</summary>
public sealed partial class TapWatch
{
    private bool _isTapped;

    /// <summary>What a tap does now.</summary>
    [Bind, TextKey] public partial string HintKey { get; private set; } = "";

    public void Tap() => _isTapped = true;

    /// <summary>Lets something move, unless the player cannot wait.</summary>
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
