using Engine.Input;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.Platform.Dialogs;
using Game.Platform.Phases;

namespace Game.Screens.Navigation;

/// <summary>
/// Hands the back key to the root screen, which passes it on to the topmost one. While the loading screen shows, no screen behind it gets the
/// key.
/// </summary>
internal sealed partial class BackKey : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial IGuidance? Guidance { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ShownPages Pages { get; }
    [Dependency] private partial GameStateObserverController Phases { get; }

    /// <summary>Whether the player is typing. A field that took the focus by itself and still shows its proposal does not count.</summary>
    private bool IsWriting => Events.IsTyping && Events.Selected!.GetComponent<InputField>() is { IsUntouched: false };

    /// <summary>In a match, the gamepad's button has another use.</summary>
    private bool IsPressed => (Phases.CurrentState & GameState.Gameplay) != 0 ? Input.WasPressed(Key.Escape) : Input.WasBackPressed;

    private IViewController? _root;
    private bool _wasFree;

    public static void Listen(IViewController root)
    {
        var view = root.ViewSceneObject;
        if (view.Exists() && !view.GetComponent<BackKey>().Exists())
            view.AddComponent<BackKey>()._root = root;
    }

    protected override void Update()
    {
        // A press that ended a text or closed a message must not also leave the screen, hence the state of the frame before.
        if (_wasFree && IsPressed && (Wireframe.CurrentLoadingViewController ?? _root) == _root)
            _root?.BackViewController();

        _wasFree = Events.Enabled && !IsWriting && !NativePopups.IsOpen && !Pages.IsAny && Guidance is not { IsLeading: true };
    }
}
