using Engine.Input;
using Game.Platform.Dialogs;

namespace Game.LiveOps.Pages;

/// <summary>Handles the back key while a page is visible and no message covers it.</summary>
public sealed partial class BackButton : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial ShownPages Pages { get; }

    private Action? _onBackButtonClicked;
    private bool _wasFree;

    public void Initialize(Action onBackButtonClicked) => _onBackButtonClicked = onBackButtonClicked;

    protected override void Update()
    {
        // The same key press may have just closed a message. It must not close the page as well.
        if (_wasFree && Input.WasBackPressed)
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

/// <summary>Counts the visible pages. While there are any, the screens below ignore the back key.</summary>
public sealed class ShownPages
{
    public bool IsAny => Count > 0;
    internal int Count { get; set; }
}
