namespace Engine.Input;

/// <summary>The motors of the gamepad that is played.</summary>
public interface IRumble
{
    /// <summary>A light, short pulse.</summary>
    void Pulse();
}
