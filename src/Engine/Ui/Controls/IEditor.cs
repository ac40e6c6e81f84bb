namespace Engine.Ui;

/// <summary>A control whose value the player can change; the change is written back to the bound source.</summary>
internal interface IEditor
{
    void WhenEdited(Action<object?> edited);
}
