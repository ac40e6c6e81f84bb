/*
 * Fills the texts and buttons from a NativePopup and reports one answer. Show comes first, since
 * it stores the popup and the action that Close needs. A click or the back key leads to Close,
 * which runs the owner's action before the popup's callback.
 */
using Engine.Input;
using Engine.Ui;

namespace Game.Platform.Dialogs;

/// <summary>A plain dialog on the screen, above everything else.</summary>
internal sealed partial class NativePopupView : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    [Field] private Text _title = null!;
    [Field] private Text _message = null!;
    [Field] private List<Button> _buttons = [];

    private NativePopup _popup = null!;
    private Action _closed = null!;
    private bool _isOpen;

    /// <summary>Shows a dialog, and hides the buttons without a text.</summary>
    public void Show(NativePopup popup, Action closed)
    {
        (_popup, _closed, _isOpen) = (popup, closed, true);
        _title.Value = popup.Title;
        _message.Value = popup.Message;
        for (var i = 0; i < _buttons.Count; i++)
        {
            // The lambdas would all share the loop variable, so each click handler needs its own
            // copy of the index.
            var (button, place) = (_buttons[i], i);
            button.SceneObject.SetActive(i < popup.Buttons.Count);
            if (i >= popup.Buttons.Count)
                continue;

            button.GetComponentInChildren<Text>()!.Value = popup.Buttons[i];
            button.OnClick.Add(() => Close(place));
        }
    }

    protected override void Update()
    {
        if (Input.WasBackPressed)
            Close(NativePopup.BackKey);
    }

    private void Close(int button)
    {
        if (!_isOpen)
            return;

        // Cleared before the calls below, so that a further click or back press gives no second
        // answer.
        _isOpen = false;
        SceneObject.Destroy();
        _closed();
        _popup.Callback(button);
    }
}
