using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>
/// Shows how to operate the control around it with the device in the player's hands: a mouse button, or the label of a key or of a gamepad's
/// button. Players who use their fingers do not see it.
/// </summary>
public sealed partial class ControlSign : UiBehaviour
{
    [Dependency] private partial InputState Input { get; }

    /// <summary>The key, for a control that listens to the keyboard by itself.</summary>
    [Field] private Key _key;

    [Part] private SceneObject _leftClick = null!;
    [Part] private SceneObject _rightClick = null!;
    [Part] private SceneObject _cap = null!;
    [Part] private Text _label = null!;

    private (bool IsTouchUsed, bool IsGamepadUsed)? _shownFor;

    /// <summary>The control. If none is set, it is the one around the sign.</summary>
    public ControlBinding? Control
    {
        get => field.Exists() ? field : GetComponentInParent<ControlBinding>();
        set
        {
            field = value;
            Forget();
        }
    }

    protected override void OnEnable()
    {
        Input.LayoutChanged += Forget;
        Forget();
    }

    protected override void OnDisable() => Input.LayoutChanged -= Forget;

    protected override void Update()
    {
        var devices = (Input.IsTouchUsed, Input.IsGamepadUsed);
        if (devices == _shownFor)
            return;

        _shownFor = devices;
        var control = Control;
        var click = devices == (false, false) && control.Exists() ? control.Click : null;
        _leftClick.SetActive(click == MouseButton.Left);
        _rightClick.SetActive(click == MouseButton.Right);
        _label.Value = Input.IsTouchUsed || click != null ? "" : Input.IsGamepadUsed ? control.Exists() ? Input.NameOf(control.GamepadButton) : "" : FindKey(control);
        _cap.SetActive(_label.Value.Length > 0);
    }

    private string FindKey(ControlBinding? control) => (control.Exists() ? control.Key : _key) switch
    {
        >= Key.Digit0 and <= Key.Digit9 and var digit => $"{digit - Key.Digit0}",
        >= Key.A and <= Key.Z and var letter => Input.NameOf(letter),
        _ => "",
    };

    private void Forget() => _shownFor = null;
}
