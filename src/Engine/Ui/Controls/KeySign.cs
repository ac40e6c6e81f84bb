using Engine.Input;

namespace Engine.Ui;

/// <summary>Shows the label of a key in the player's keyboard layout; the text names the key of the US layout.</summary>
public sealed partial class KeySign : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    private Key? _place;

    protected override void Awake() => _place = GetComponent<Text>()!.Value is [>= 'A' and <= 'Z' and var letter] ? Key.A + (letter - 'A') : null;

    protected override void OnEnable()
    {
        Input.LayoutChanged += Show;
        Show();
    }

    protected override void OnDisable() => Input.LayoutChanged -= Show;

    private void Show()
    {
        if (_place is { } place)
            GetComponent<Text>()!.Value = Input.NameOf(place);
    }
}
