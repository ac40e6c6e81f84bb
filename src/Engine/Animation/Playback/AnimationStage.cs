namespace Engine.Animation;

/// <summary>The order in which components move things in a frame; later ones start from what earlier ones did.</summary>
internal enum AnimationStage
{
    Clips,
    Timelines,
    Springs,
}
