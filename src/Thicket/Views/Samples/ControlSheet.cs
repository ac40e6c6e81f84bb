/*
 * Goes through the selectable controls below one part at the start, activating input fields and
 * sending the others a pointer press without a release.
 */
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Shows some controls as pressed.</summary>
internal sealed partial class ControlSheet : UiBehaviour
{
    [Part] private RectTransform _pressed = null!;

    protected override void Start()
    {
        foreach (var control in _pressed.GetComponentsInChildren<Selectable>())
        {
            if (control is InputField field)
                field.ActivateInputField();
            else
                control.OnPointerDown(null!);
        }
    }
}
