namespace Engine.Ui;

/// <summary>A component of a canvas element; its object always has a rectangle.</summary>
public abstract class UiBehaviour : Behaviour
{
    /// <summary>The rectangle of this element.</summary>
    public RectTransform RectTransform =>
        Transform is RectTransform rect ? rect : SceneObject.AddComponent<RectTransform>();
}
