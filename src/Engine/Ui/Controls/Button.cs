namespace Engine.Ui;

/// <summary>Raises an event when it is clicked.</summary>
[Widget]
public partial class Button : Selectable, IPointerClickHandler, ISelectHandler, ISubmitHandler
{
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    /// <summary>Whether this is the answer that a dialog suggests. The enter key presses it if the player has selected nothing in the dialog.</summary>
    [Field] public bool IsMain { get; set; }

    public virtual void OnPointerClick(PointerEvent pointer) => Click();

    public void OnSelect()
    {
    }

    public void OnSubmit() => Click();

    /// <summary>Does the same as a player's click, if the button is enabled.</summary>
    public virtual void Click()
    {
        if (IsActiveAndEnabled && IsInteractable)
            OnClick.Invoke();
    }
}
