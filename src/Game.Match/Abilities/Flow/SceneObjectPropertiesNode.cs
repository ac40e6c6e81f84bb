/*
 * Copies the transform of an object into three graph values at the moment the step is entered,
 * with angles brought into one positive turn.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Reads an object's position, rotation and scale.</summary>
public sealed partial class SceneObjectPropertiesNode : SingleExecutionAbilityNode
{
    private const float FullTurn = 360;

    [Field] private InputDataPort<SceneObject> _objectPort = new();
    [Field(Alias = "position")] private OutputDataPort<Vector3> _outputPosition = OutputDataPort<Vector3>.Unwired;

    /// <summary>Euler angles in degrees, from 0 to 360.</summary>
    [Field(Alias = "rotation")] private OutputDataPort<Vector3> _outputRotation = OutputDataPort<Vector3>.Unwired;

    [Field(Alias = "scale")] private OutputDataPort<Vector3> _outputScale = OutputDataPort<Vector3>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var found = abilityInstance.GetData(_objectPort);
        // Without an object nothing is written, so the three values keep what they held before,
        // and the run still goes on to the next steps.
        if (!found.Exists())
            return;

        var angles = Rotation.ToEuler(found.Transform.Rotation);
        abilityInstance.SetData(_outputPosition, found.Transform.Position);
        abilityInstance.SetData(_outputRotation, new Vector3(Positive(angles.X), Positive(angles.Y), Positive(angles.Z)));
        abilityInstance.SetData(_outputScale, found.Transform.LocalScale);
    }

    /// <summary>
    /// Subtracts whole turns, rounded down, so negative angles move up: -90 gives floor(-0.25) = -1
    /// and thus 270, while 450 gives 90.
    /// </summary>
    private static float Positive(float degrees) => degrees - MathF.Floor(degrees / FullTurn) * FullTurn;
}
