namespace Engine.Particles;

/// <summary>What happens to live particles when their system stops.</summary>
public enum StopBehavior
{
    StopEmittingAndClear,
    StopEmitting,
}
