/*
 * Turns the input for a leap into a JumpAttackController on the player. Setup gathers the values
 * first, ExecuteLogic then starts the leap, and ExecutePosNotify adds what is to be seen, starting
 * the leap itself where none is running.
 */
using Game.Match.Input;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the gorilla's leap on every client that sees it.</summary>
[Starts(SkillSubCategory.JumpAttack)]
public sealed class JumpSpecialGameInputSystem : SpecialGameInputSystem
{
    private JumpAttackProperties _attack;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        TurnToAim();
        Leap();
    }

    public override void ExecutePosNotify()
    {
        TurnToAim();
        // Where ExecuteLogic has already started the leap, a second component would push and
        // strike twice.
        if (!PlayerObject.GetComponent<JumpAttackController>().Exists())
            Leap();

        ShowSpecial(new SpecialProperties(JumpAttackController.Special, Duration: Data.Get<short>(NetworkDataType.Duration) / 1000f));
        // Comes after the leap, since the renderer removes itself if it finds no
        // JumpAttackController.
        PlayerObject.AddComponent<JumpAttackRendererController>();
    }

    public override void Setup(SpecialGameInput input)
    {
        base.Setup(input);
        _attack = new JumpAttackProperties(
            PlayerNetId,
            (short)WholeTicksOf(NetworkDataType.Duration),
            Data.Get<float>(NetworkDataType.Radius),
            Special.MoveDir,
            Data.Get<float>(NetworkDataType.Speed),
            Data.Get<short>(NetworkDataType.Damage),
            Data.Get<byte>(NetworkDataType.Knockback));
    }

    private void Leap() => PlayerObject.AddComponent<JumpAttackController>().Setup(_attack, this);
}
