namespace Engine.Animation;

/// <summary>The order in which components animate within a frame; later stages start from the result of earlier ones.</summary>
internal enum AnimationStage
{
    Clips,
    Timelines,
    Springs,
}
