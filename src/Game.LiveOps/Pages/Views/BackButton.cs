using Engine.Input;
using Game.Platform.Dialogs;

namespace Game.LiveOps.Pages;

/// <summary>Hears the back key while its page shows, unless a message lies above.</summary>
public sealed partial class BackButton : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial ShownPages Pages { get; }

    private Action? _onBackButtonClicked;
    private bool _wasFree;

    public void Initialize(Action onBackButtonClicked) => _onBackButtonClicked = onBackButtonClicked;

    protected override void Update()
    {
        // Whoever closes a message with this key means nothing else by it.
        if (_wasFree && Input.WasPressed(Key.Escape))
            _onBackButtonClicked?.Invoke();

        _wasFree = !NativePopups.IsOpen;
    }

    protected override void OnEnable() => Pages.Count++;

    protected override void OnDisable()
    {
        Pages.Count--;
        _wasFree = false;
    }
}

/// <summary>Knows whether a page lies over the game's own screens, which leave the back key to it.</summary>
public sealed class ShownPages
{
    public bool IsAny => Count > 0;
    internal int Count { get; set; }
}
