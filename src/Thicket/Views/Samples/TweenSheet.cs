using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Gives the stopwatch a time to count down.</summary>
internal sealed partial class TweenSheet : UiBehaviour
{
    [Part] private StopwatchLabel _watch = null!;

    private long _seconds = 90;

    protected override void Start() => _watch.Setup(() => _seconds > 0 ? TimeTexts.PrettyStringFromSeconds(_seconds--) : "");
}
