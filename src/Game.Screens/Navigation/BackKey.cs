using Engine.Input;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.Platform.Dialogs;

namespace Game.Screens.Navigation;

/// <summary>Hands the back key to the screen on which all others lie, which passes it on to the one on top. Nothing behind the loading screen gets it.</summary>
internal sealed partial class BackKey : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial IGuidance? Guidance { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ShownPages Pages { get; }

    /// <summary>Whoever has not begun yet, in a field that waits for him, does not have to end it.</summary>
    private bool IsWriting => Events.IsTyping && Events.Selected!.GetComponent<InputField>() is { IsUntouched: false };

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
        // Whoever ends a text or closes a message with this key means nothing else by it.
        if (_wasFree && Input.WasPressed(Key.Escape) && (Wireframe.CurrentLoadingViewController ?? _root) == _root)
            _root?.BackViewController();

        _wasFree = Events.Enabled && !IsWriting && !NativePopups.IsOpen && !Pages.IsAny && Guidance is not { IsLeading: true };
    }
}
