namespace Engine.Ui;

/// <summary>Raises an event when it is clicked.</summary>
[Widget]
public partial class Button : Selectable, IPointerClickHandler, ISelectHandler, ISubmitHandler
{
    [Field] public ObjectEvent OnClick { get; private set; } = new();

    /// <summary>Whether the enter key and a gamepad press the button, as the answer that its screen suggests. It must not spend anything.</summary>
    [Field] public bool IsMain { get; set; }

    public void OnPointerClick(PointerEvent pointer) => HandlePress();

    public void OnSelect()
    {
    }

    public void OnSubmit() => HandlePress();

    /// <summary>Does the same as a player's click, without its sound, if the button is enabled.</summary>
    public void Click()
    {
        if (IsActiveAndEnabled && IsInteractable)
            Act();
    }

    /// <summary>Does what the button is for. Runs only while it is enabled.</summary>
    protected virtual void Act() => OnClick.Invoke();

    /// <summary>Handles a player's click, or the key press that stands for one.</summary>
    protected virtual void HandlePress() => Click();
}
