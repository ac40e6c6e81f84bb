namespace Game.Match.Movement;

/// <summary>Lets its character fly further when it is knocked back.</summary>
public interface IKnockbackAmplifier
{
    /// <summary>What is added to the length of every knock-back.</summary>
    float KnockbackAmplifier { get; }
}
