using Engine.Animation;

namespace Game.Match.Animals;

/// <summary>An animal that lifts an object above its head while the player aims.</summary>
public abstract partial class CarryingRenderer : CharacterRenderer
{
    private static readonly AnimatorName ActiveAiming = "ActiveAiming";

    /// <summary>The object in the animal's arms.</summary>
    [Field] private SceneObject? _load;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Show(false);
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(ActiveAiming, isAiming);
        Show(isAiming);
        Weapons.EmptyHands(isAiming);
    }

    private void Show(bool isCarrying)
    {
        if (_load.Exists())
            _load.SetActive(isCarrying);
    }
}
