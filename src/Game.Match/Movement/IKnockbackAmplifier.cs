using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Movement;

/// <summary>Lengthens the knock-backs of its character.</summary>
public interface IKnockbackAmplifier
{
    /// <summary>The length that is added to every knock-back.</summary>
    float KnockbackAmplifier { get; }
}

internal static class KnockbackAmplifiers
{
    /// <summary>The smallest force that has a usable direction.</summary>
    private const float ShortestForce = 1e-5f;

    /// <summary>Applies all amplifiers of a character to a knock-back.</summary>
    public static Vector3 AmplifyKnockback(this SceneObject character, Vector3 force)
    {
        var length = force.Length();
        return length > ShortestForce ? force / length * (length + SumOfAmplifiers(character)) : Vector3.Zero;
    }

    private static float SumOfAmplifiers(SceneObject character)
    {
        try
        {
            var sum = 0f;
            foreach (var part in character.Each<IKnockbackAmplifier>())
                sum += part.KnockbackAmplifier;

            return sum;
        }
        catch (Exception exception)
        {
            GameCore.Report(exception);
            Log.Error("Could not check for KnockbackAmplifiers");
            return 0;
        }
    }
}
