namespace Engine.Input;

/// <summary>The vibration motors of the gamepad in use.</summary>
public interface IRumble
{
    /// <summary>Plays a light, short pulse.</summary>
    void Pulse();
}
