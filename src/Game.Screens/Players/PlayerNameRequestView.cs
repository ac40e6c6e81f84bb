using Engine.Ui;

namespace Game.Screens.Players;

/// <summary>A field for the player's first name. The proposal in it goes as soon as he taps there.</summary>
public sealed partial class PlayerNameRequestView : UiBehaviour
{
    [Part] private InputField _field = null!;
    [Part] private SceneObject _cover = null!;

    /// <summary>Raised by the enter key.</summary>
    [Field] public ObjectEvent OnSubmit { get; private set; } = new();

    /// <summary>What stands there now.</summary>
    public string InputName => _field.Text;

    /// <param name="defaultName">The proposal; an empty one leaves the field as it is.</param>
    public void AskPlayerName(string defaultName)
    {
        if (defaultName.Length > 0)
            _field.Text = defaultName;

        _cover.SetActive(true);
    }

    /// <summary>Lets him type at once, in place of the proposal.</summary>
    public void FocusInputField() => _field.ActivateInputField(selectsAll: true);

    /// <summary>What he has typed himself stays when he taps there.</summary>
    [Handler] private void NoteTyping() => _cover.SetActive(false);

    [Handler] private void Submit() => OnSubmit.Invoke();

    [Handler]
    private void Clear()
    {
        _cover.SetActive(false);
        _field.Text = "";
        _field.ActivateInputField();
    }
}
