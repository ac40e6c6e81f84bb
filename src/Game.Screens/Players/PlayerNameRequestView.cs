using Engine.Ui;

namespace Game.Screens.Players;

/// <summary>The input field for the player's first name. A tap on it removes the proposed name.</summary>
public sealed partial class PlayerNameRequestView : UiBehaviour
{
    [Part] private InputField _field = null!;
    [Part] private SceneObject _cover = null!;

    /// <summary>Raised by the enter key.</summary>
    [Field] public ObjectEvent OnSubmit { get; private set; } = new();

    /// <summary>The present text of the field.</summary>
    public string InputName => _field.Text;

    /// <param name="defaultName">The proposed name. An empty one leaves the field as it is.</param>
    public void AskPlayerName(string defaultName)
    {
        if (defaultName.Length > 0)
            _field.Text = defaultName;

        _cover.SetActive(true);
    }

    /// <summary>Focuses the field and selects the proposed name, so that typing replaces it.</summary>
    public void FocusInputField() => _field.ActivateInputField(selectsAll: true);

    /// <summary>Removes the cover that would clear the field: a name that the player has typed stays.</summary>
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
