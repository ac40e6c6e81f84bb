using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Where something stands that an element shows as a model.</summary>
public interface IPreviewStage
{
    /// <summary>What is seen fits the element.</summary>
    bool Fits { get; }

    /// <summary>The element itself shows what the stage's camera sees; otherwise that is seen behind all elements.</summary>
    bool HasPicture { get; }

    /// <summary>Gives the floor to put something on.</summary>
    SceneObject Open();

    /// <summary>Shows whatever stands on the floor, up to a height.</summary>
    void Film(float height);

    /// <summary>Puts an element where something stands.</summary>
    void Mark(RectTransform? element, Transform place);

    void Close();

    void Destroy();
}

/// <summary>A piece of the world behind a screen, on which the previews inside of this element stand.</summary>
public interface IPreviewWorld
{
    IPreviewStage GetStage(UiBehaviour preview);
}
