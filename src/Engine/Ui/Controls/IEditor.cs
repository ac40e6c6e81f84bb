namespace Engine.Ui;

/// <summary>A control whose value the player changes; what it is bound to then changes too.</summary>
internal interface IEditor
{
    void WhenEdited(Action<object?> edited);
}
