namespace Engine.Particles;

/// <summary>What becomes of live particles when their system stops.</summary>
public enum StopBehavior
{
    StopEmittingAndClear,
    StopEmitting,
}
