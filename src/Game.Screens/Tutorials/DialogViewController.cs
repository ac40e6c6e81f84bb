using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Somebody explains something in a balloon, until the player taps.</summary>
[Screen]
public sealed partial class DialogViewController : ViewControllerImplementation<DialogView>
{
    private Action? _tapped;

    [Bind] public partial string DialogText { get; private set; } = "";

    /// <summary>Says something new; the balloon appears again for it.</summary>
    /// <param name="text">In the player's language.</param>
    public void RefreshDialogText(string text)
    {
        ViewInstance.SceneObject.SetActive(false);
        ViewInstance.SceneObject.SetActive(true);
        DialogText = text;
        SoundsManager.Play(SoundType.OnboardingBalloon, ViewInstance.SceneObject);
    }

    /// <summary>Lets somebody else hear, too, that the player has tapped.</summary>
    public void RefreshDialogCallback(Action callback) => _tapped += callback;

    /// <summary>Only who opened the balloon can close it.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void Tap() => _tapped?.Invoke();

    [Sample] private static Action<DialogViewController> Sample() => static dialog => dialog.DialogText = "Look out, the fire comes closer! Run to where the grass is still green.";
}

/// <summary>The balloon with whoever speaks.</summary>
public sealed partial class DialogView : CanvasView;
