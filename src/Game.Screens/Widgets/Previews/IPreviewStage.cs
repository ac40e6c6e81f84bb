using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>The place in the world where the model of a preview stands.</summary>
public interface IPreviewStage
{
    /// <summary>Whether the picture still has the size of the element.</summary>
    bool Fits { get; }

    /// <summary>
    /// Whether the element shows the picture of the stage's own camera. Otherwise the model is seen in the world behind the screen.
    /// </summary>
    bool HasPicture { get; }

    /// <summary>Returns the object on which the model is placed.</summary>
    SceneObject Open();

    /// <summary>Aims the camera at everything on the floor, up to a height in world units.</summary>
    void Film(float height);

    /// <summary>Moves an element to where a point of the model is visible.</summary>
    void Mark(RectTransform? element, Transform place);

    void Close();

    void Destroy();
}

/// <summary>A landscape behind a screen. Previews inside this element place their models in it.</summary>
public interface IPreviewWorld
{
    IPreviewStage GetStage(UiBehaviour preview);
}
