using System.Numerics;
using Engine.Ui;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>
/// A message with up to two buttons. <see cref="Screens.Ask"/> and <see cref="Screens.Tell"/> open
/// it. Open it directly only to set further properties.
/// </summary>
[Screen]
public partial class GenericPopupViewController : PopupController<GenericPopupView>
{
    [Bind] public partial string Heading { get; set; } = "";
    [Bind] public partial string DescriptionTitle { get; set; } = "";
    [Bind] public partial string Description { get; set; } = "";
    [Bind] public partial string FinePrint { get; set; } = "";

    /// <summary>Key of a checkbox's text, such as "do not ask again"; empty for no checkbox.</summary>
    [Bind, TextKey] public partial string ToggleKey { get; set; } = "";

    [Bind] public partial bool IsToggled { get; set; }

    [Bind] public partial PopupButton? Left { get; set; }

    /// <summary>The right button. A single button shows here.</summary>
    [Bind] public partial PopupButton? Right { get; set; }

    [Bind] public bool IsLeftMain => IsMain(Left, Right);
    [Bind] public bool IsRightMain => IsMain(Right, Left);

    /// <summary>The text also takes the place of missing buttons.</summary>
    [Bind] public Vector2 TextSize => new(-100, Right == null ? 510 : 378);

    /// <summary>Whether the player can close the popup without a button.</summary>
    [Bind] public partial bool CanBeClosed { get; set; } = true;

    /// <summary>Whether the buttons close the popup. Otherwise they only run their callbacks.</summary>
    public bool ButtonsClose { get; set; } = true;

    /// <summary>The message's name for analytics; null for messages that are not reported.</summary>
    public string? ReportName { get; set; }

    public override string ScreenName => ReportName ?? base.ScreenName;

    /// <summary>Runs when the popup closes.</summary>
    public Action? OnDismiss { get; set; }

    /// <summary>Runs when the player closes the popup without a button.</summary>
    public Action? OnClosed { get; set; }

    protected override void Present()
    {
        base.Present();
        if (ReportName != null)
            this.ReportShow();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        Unlock(Left);
        Unlock(Right);
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        OnDismiss?.Invoke();
    }

    protected override void OnBackPressed()
    {
        if (!CanBeClosed)
            return;

        base.OnBackPressed();
        OnClosed?.Invoke();
    }

    private void Unlock(PopupButton? button)
    {
        if (button is { IsOpen: false })
            ViewInstance.StartRoutine(Open(button));
    }

    private static IEnumerator<Wait> Open(PopupButton button)
    {
        while (!button.IsOpen)
        {
            yield return Wait.Seconds(1);
            button.OpensAfter--;
        }
    }

    /// <summary>Whether the enter key stands for a button: for the only one, or for the one in the colour that recommends it.</summary>
    private static bool IsMain(PopupButton? button, PopupButton? other) => button is { Type: PrimaryButtonType.Green } || other == null;

    [Handler] private void PressLeft() => Press(Left);
    [Handler] private void PressRight() => Press(Right);

    private void Press(PopupButton? button)
    {
        if (Left == null && ReportName != null)
            this.ReportClick($"SINGLE_BUTTON_{ReportName}");

        if (ButtonsClose)
            Close();

        button?.Pressed?.Invoke();
    }

    [Sample]
    private static Action<GenericPopupViewController> Sample() => static popup =>
    {
        (popup.Heading, popup.DescriptionTitle, popup.FinePrint) = ("Notice", "A word from the makers", "901");
        popup.Description =
            """
            Other players told us you're spoiling the game for them. Please stick to the code of conduct.

            Further reports can get your account closed. Thank you for keeping the jungle friendly. Do you think this is a mistake?

            Your Thicket team
            """;
        (popup.Left, popup.Right) = ("Never mind", new PopupButton("Try again", PrimaryButtonType.Green));
    };
}

/// <summary>A button of a message. A text key alone is enough for a blue button.</summary>
/// <param name="Key">The key of its text, or the text itself.</param>
public sealed record PopupButton(string Key, PrimaryButtonType Type = PrimaryButtonType.Blue, Action? Pressed = null)
{
    private readonly Observable<int> _secondsLeft = new();

    /// <summary>Seconds for which the button is disabled, so that players read the message first.</summary>
    public int OpensAfter
    {
        get => _secondsLeft.Value;
        set => _secondsLeft.Value = value;
    }

    public bool IsOpen => OpensAfter <= 0;

    /// <summary>The button's text, with the remaining seconds while it is disabled: "Try again (3)".</summary>
    public string Label => IsOpen ? Localize(Key) : $"{Localize(Key)} ({OpensAfter})";

    public static implicit operator PopupButton(string key) => new(key);
}
