namespace Engine.Rendering;

/// <summary>The buffers that a camera clears before it draws.</summary>
public enum CameraClear
{
    ColorAndDepth,
    Depth,
    Nothing,
}
