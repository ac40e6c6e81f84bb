using Engine.Ui;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>A message with no, one or two buttons, which any part of the game can fill in.</summary>
[Screen]
public partial class GenericPopupViewController : PopupController<GenericPopupView>
{
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private Action? _closed;

    [Bind] public partial string Heading { get; private set; } = "";
    [Bind] public partial string DescriptionTitle { get; private set; } = "";
    [Bind] public partial string Description { get; private set; } = "";
    [Bind] public partial string FinePrint { get; private set; } = "";

    /// <summary>The key of something that the player can tick, such as that he does not want to be asked again.</summary>
    [Bind, TextKey] public partial string ToggleKey { get; set; } = "";

    [Bind] public partial bool IsToggled { get; set; }

    [Bind] public partial PopupButton? Left { get; private set; }
    [Bind] public partial PopupButton? Right { get; private set; }

    /// <summary>Without a way to close it, the player has to use a button.</summary>
    [Bind] public partial bool CanBeClosed { get; set; } = true;

    /// <summary>Else the buttons do their work and leave the popup where it is.</summary>
    public bool ButtonsClose { get; set; } = true;

    /// <summary>What reports call the message. They do not speak of one without a name.</summary>
    public string? ReportName { get; set; }

    public override string ScreenName => ReportName ?? base.ScreenName;

    /// <summary>Runs when the popup leaves.</summary>
    public Action? OnDismiss { get; set; }

    public GenericPopupViewController SetupNoButton(string heading, string descriptionTitle, string description, Action? closeButtonClickCallback = null) =>
        Setup(heading, descriptionTitle, description, null, null, closeButtonClickCallback);

    public GenericPopupViewController SetupSingleButton(
        string heading, string descriptionTitle, string description,
        string singleButtonText, PrimaryButtonType singleButtonType, Action? singleButtonClickCallback, Action? closeButtonClickCallback = null) =>
        Setup(heading, descriptionTitle, description, null, new PopupButton(singleButtonText, singleButtonType, singleButtonClickCallback), closeButtonClickCallback);

    /// <summary>The same, but the button opens only after some seconds, and nothing else closes the popup.</summary>
    public GenericPopupViewController SetupSingleButtonTimer(
        string heading, string descriptionTitle, string description,
        string singleButtonText, PrimaryButtonType type, Action? singleButtonClickCallback, int timer)
    {
        Setup(heading, descriptionTitle, description, null, new PopupButton(singleButtonText, type, singleButtonClickCallback) { OpensAfter = timer }, null);
        CanBeClosed = false;
        return this;
    }

    public GenericPopupViewController SetupTwoButtons(string heading, string descriptionTitle, string description, PopupButton left, PopupButton right, Action? closeButtonClickCallback = null) =>
        Setup(heading, descriptionTitle, description, left, right, closeButtonClickCallback);

    public void SetupFinePrint(string text) => FinePrint = text;

    protected override void Present()
    {
        base.Present();
        if (ReportName != null)
            this.ReportShow();

        Session.IsShowingPopup = true;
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
        Session.IsShowingPopup = false;
        OnDismiss?.Invoke();
    }

    protected override void OnBackPressed()
    {
        if (!CanBeClosed)
            return;

        base.OnBackPressed();
        _closed?.Invoke();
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

    private GenericPopupViewController Setup(string heading, string title, string description, PopupButton? left, PopupButton? right, Action? closed)
    {
        (Heading, DescriptionTitle, Description, Left, Right, _closed) = (heading, title, description, left, right, closed);
        return this;
    }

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
    private static Action<GenericPopupViewController> Sample() => static popup => popup.SetupTwoButtons(
        "Notice", "A word from the makers",
        """
        Other players told us that your behaviour spoils the game for them. Please keep to the code of conduct.

        Further reports can close your account. Thank you for keeping the jungle friendly. Do you think that this is a mistake?

        Your Thicket team
        """,
        new PopupButton("Never mind", PrimaryButtonType.Blue, null), new PopupButton("Try again", PrimaryButtonType.Green, null)).SetupFinePrint("901");
}

/// <summary>One button of a message.</summary>
/// <param name="Text">In the player's language.</param>
public sealed record PopupButton(string Text, PrimaryButtonType Type, Action? Pressed)
{
    private readonly Observable<int> _secondsLeft = new();

    /// <summary>Seconds for which players can only read.</summary>
    public int OpensAfter
    {
        get => _secondsLeft.Value;
        set => _secondsLeft.Value = value;
    }

    public bool IsOpen => OpensAfter <= 0;

    /// <summary>What stands on it: "Try again (3)" while it is closed.</summary>
    public string Label => IsOpen ? Text : $"{Text} ({OpensAfter})";
}
