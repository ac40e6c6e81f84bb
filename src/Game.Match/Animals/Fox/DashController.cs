/*
 * Turns one input into a push through MovementController and a short special for display. The
 * server enters through ServerExecute, which also tells the skill observers; clients enter through
 * ClientExecute, which also starts the display.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Dashes once in the direction of the input.</summary>
public sealed partial class DashController : GameNetworkBehaviour, IActiveSkill
{
    /// <summary>Name by which renderers recognise the dash.</summary>
    [Field] private string _dashSpecialPropertyName = "Dash";

    /// <summary>Seconds for which the dash is shown.</summary>
    [Field] private float _dashSpecialPropertyDuration = 0.2f;

    private MovementController _movement = null!;
    /// <summary>
    /// Collected once on waking, so an observer added to the object later is not told about dashes.
    /// </summary>
    private IActiveSkillProgress[] _observables = [];

    public void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
        Dash(skill, activeInput);
        foreach (var observer in _observables)
            observer.SkillStarted(SceneObject, skill, activeInput.Special);
    }

    public void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
        // Where server and client are the same process, ServerExecute applies the force, and a
        // second one here would double the dash.
        if (!IsServer)
            Dash(skill, activeInput);

        SceneObject.StartSpecial(new SpecialProperties(_dashSpecialPropertyName, Duration: _dashSpecialPropertyDuration));
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _observables = GetComponents<IActiveSkillProgress>();
    }

    private void Dash(SkillProfile skill, SpecialGameInputSystem activeInput) =>
        ApplyDash(activeInput.Special.MoveDir.ToVector3(), skill.SkillData.Get<float>(NetworkDataType.Dash), activeInput.Special.InputTick);

    /// <summary>
    /// The direction is not normalised here, so its length scales the force, and a zero direction
    /// gives none.
    /// </summary>
    private void ApplyDash(Vector3 direction, float speed, int inputTick) => _movement.AddForce(direction * speed, inputTick, MovementForceType.Dash);
}
