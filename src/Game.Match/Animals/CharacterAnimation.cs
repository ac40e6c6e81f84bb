/*
 * Gives derived animation classes one guarded way to drive the model's animator, along with the
 * names of its states, parameters and layers. AwakeCallback finds the animator and looks up the
 * layer indexes, which later calls pass to PlayState. States and triggers go through only while
 * the model can play, whereas numeric parameters are written whenever an animator exists.
 * ResetAnimator wipes those parameters and then raises AnimatorReset, so that subscribers can set
 * theirs again.
 */
using Engine.Animation;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Plays the animation states that the controllers of all animals share. Does nothing for states that a model's controller lacks.</summary>
public abstract partial class CharacterAnimation : GameBehaviour
{
    protected const string Arrow = "Arrow";
    protected const string Bow = "Bow";
    protected const string Bomb = "Bomb";
    protected const string Spear = "Spear";
    protected const string Shotgun = "Shotgun";

    /// <summary>
    /// Joined at compile time, as in "Hide" + "Bomb" = "HideBomb", so a changed item name carries
    /// over to its hide name.
    /// </summary>
    protected const string HidePrefix = "Hide";
    protected const string HideArrow = HidePrefix + Arrow;
    protected const string HideBomb = HidePrefix + Bomb;
    protected const string HideSpear = HidePrefix + Spear;

    /// <summary>
    /// These names must match the animator controllers character for character. The suffix Param
    /// does not tell states from parameters: PassiveEndParam is played as a state, while
    /// PassiveComplexityParam is set as a number.
    /// </summary>
    protected static readonly AnimatorName HorizontalParam = "Horizontal";
    protected static readonly AnimatorName VerticalParam = "Vertical";
    protected static readonly AnimatorName MoveMultiplierParam = "MoveMultiplier";
    protected static readonly AnimatorName MoveState = "Move";
    protected static readonly AnimatorName SwimState = "Swim";
    protected static readonly AnimatorName EmptyStateParam = "Empty";

    protected static readonly AnimatorName IsAimingParam = "IsAiming";
    protected static readonly AnimatorName ThrowsParam = "Throws";
    protected static readonly AnimatorName WeaponParam = "Weapon";
    protected static readonly AnimatorName WeaponComplexityParam = "WeaponComplexity";
    protected static readonly AnimatorName WeaponMultiplierParam = "WeaponMultiplier";
    protected static readonly AnimatorName EndWeaponTrigger = "EndWeapon";
    protected static readonly AnimatorName FirstWeaponParam = "FirstWeapon";
    protected static readonly AnimatorName SecondWeaponParam = "SecondWeapon";
    protected static readonly AnimatorName ThirdWeaponParam = "ThirdWeapon";
    protected static readonly AnimatorName FourthWeaponParam = "FourthWeapon";
    protected static readonly AnimatorName FirstWeaponParamPos = "FirstWeaponPos";
    protected static readonly AnimatorName SecondWeaponParamPos = "SecondWeaponPos";
    protected static readonly AnimatorName ThirdWeaponParamPos = "ThirdWeaponPos";
    protected static readonly AnimatorName HitParam = "Hit";
    protected static readonly AnimatorName WinceParam = "Wince";

    protected static readonly AnimatorName SpecialParam = "SpecialStart";
    protected static readonly AnimatorName SpecialIdleParam = "SpecialIdle";
    /// <summary>
    /// Easily confused with the next name: this one is "SpecialEnd", the trigger is "EndSpecial".
    /// </summary>
    protected static readonly AnimatorName EndSpecialParam = "SpecialEnd";
    protected static readonly AnimatorName EndSpecialTrigger = "EndSpecial";
    protected static readonly AnimatorName SpecialComplexityParam = "SpecialComplexity";
    protected static readonly AnimatorName SpecialMultiplierParam = "SpecialMultiplier";

    protected static readonly AnimatorName PassiveStartParam = "PassiveStart";
    protected static readonly AnimatorName PassiveIdleParam = "PassiveIdle";
    protected static readonly AnimatorName PassiveEndParam = "PassiveEnd";
    protected static readonly AnimatorName PassiveEndTrigger = "EndPassive";
    protected static readonly AnimatorName PassiveComplexityParam = "PassiveComplexity";
    protected static readonly AnimatorName PassiveMultiplierParam = "PassiveMultiplier";

    protected static readonly AnimatorName DeathParam = "DeathStart";
    protected static readonly AnimatorName EndDeathTrigger = "EndDeath";
    protected static readonly AnimatorName VictoryParam = "VictoryStart";
    protected static readonly AnimatorName VictoryComplexityParam = "VictoryComplexity";
    /// <summary>
    /// This is the trigger that requests a greeting; the similar ReactionStoreAnimParam below is
    /// the state that plays it.
    /// </summary>
    protected static readonly AnimatorName ReactionStoreParam = "LobbyReactionTrigger";
    protected static readonly AnimatorName ReactionStoreAnimParam = "LobbyReaction";
    protected static readonly AnimatorName IdleStoreParam = "LobbyIdle";

    /// <summary>
    /// Ordered by weapon slot from index 0, so Shots[2] is "ThirdWeapon". Static fields are
    /// initialised from top to bottom, so this array must stay below the four names, or it would be
    /// filled with unset ones.
    /// </summary>
    protected static readonly AnimatorName[] Shots = [FirstWeaponParam, SecondWeaponParam, ThirdWeaponParam, FourthWeaponParam];

    /// <summary>Raised after the animator has lost all its parameters.</summary>
    public event Action? AnimatorReset;

    /// <summary>Animator of the model; null if the model has no animations.</summary>
    protected Animator? CharAnimator { get; private set; }

    /// <summary>
    /// The layer indexes stay -1 until AwakeCallback has run, and for good if the model has no
    /// animator. PlayState takes -1 as a search through the layers, so an early call still has a
    /// meaning.
    /// </summary>
    protected int ShootingLayerIndex { get; private set; } = -1;
    protected int ShootingAdditiveLayerIndex { get; private set; } = -1;
    protected int SpecialLayerIndex { get; private set; } = -1;
    protected int PassiveLayerIndex { get; private set; } = -1;
    protected int VictoryLayerIndex { get; private set; } = -1;
    protected int DeathLayerIndex { get; private set; } = -1;
    protected int LobbyLayerIndex { get; private set; } = -1;

    /// <summary>True if the model has an animator and is active.</summary>
    /// <remarks>Does not ask the model, which becomes active only after <see cref="OnEnable"/> of this component.</remarks>
    protected bool IsUsable => CharAnimator.Exists() && CharAnimator.SceneObject.ActiveSelf && SceneObject.ActiveInHierarchy;

    /// <summary>
    /// Runs once before the other methods are of use: until then CharAnimator is null, and they
    /// return without doing anything.
    /// </summary>
    protected override void AwakeCallback()
    {
        // Inactive children are included because the model may still be switched off at this
        // point. Otherwise the animator would be missed and this component would stay without
        // effect.
        CharAnimator = GetComponentInChildren<Animator>(includeInactive: true);
        if (!CharAnimator.Exists())
            return;

        // Animals out of sight are inactive. They come back swimming or flying.
        CharAnimator.KeepsParameters = true;
        // Looked up by name once here, so controllers may order their layers differently, but the
        // layer names must match these texts.
        ShootingLayerIndex = CharAnimator.GetLayerIndex("Shooting");
        ShootingAdditiveLayerIndex = CharAnimator.GetLayerIndex("ShootingAdditive");
        SpecialLayerIndex = CharAnimator.GetLayerIndex("Special");
        PassiveLayerIndex = CharAnimator.GetLayerIndex("Passive");
        VictoryLayerIndex = CharAnimator.GetLayerIndex("Victory");
        DeathLayerIndex = CharAnimator.GetLayerIndex("Death");
        LobbyLayerIndex = CharAnimator.GetLayerIndex("Lobby");
    }

    /// <summary>Returns to the first states, with the parameters that they begin with.</summary>
    protected void ResetAnimator()
    {
        if (!CharAnimator.Exists())
            return;

        // Rebinding drops the parameters even though KeepsParameters is set, since that setting is
        // for deactivation.
        CharAnimator.Rebind();
        // Advances by zero seconds, which applies the first states at once instead of leaving the
        // old pose until the next animation update.
        CharAnimator.Evaluate(0);
        // Must come last: values that subscribers set before the rebind would be lost again.
        AnimatorReset?.Invoke();
    }

    /// <summary>
    /// Puts only the weapon and special variants back to 0. The passive and victory variants keep
    /// their values, and no state is changed. It also works while the model is inactive.
    /// </summary>
    protected void ResetLayerAnimations()
    {
        SetInteger(WeaponComplexityParam, 0);
        SetInteger(SpecialComplexityParam, 0);
    }

    /// <summary>
    /// The null time makes repeated calls harmless to the animation: an end state that already
    /// plays runs on instead of starting over.
    /// </summary>
    protected void PlayPassiveEnd() => PlayState(PassiveEndParam, PassiveLayerIndex, time: null);

    protected void SetPassiveComplexityParam(int complexity) => SetInteger(PassiveComplexityParam, complexity);

    /// <summary>Plays a state from the start or from the given time. With null, a state that already plays continues.</summary>
    /// <param name="layer">Layer of the state; -1 for the first layer that has it.</param>
    protected void PlayState(AnimatorName state, int layer = -1, float? time = 0)
    {
        // A request for an inactive model is dropped, not queued, so the caller has to repeat it
        // once the model is active. IsUsable has checked that the animator exists, which is why
        // the null-forgiving operator is valid here.
        if (IsUsable)
            CharAnimator!.Play(state, layer, time);
    }

    /// <summary>
    /// Ignored while the model is inactive, so that an old trigger does not fire when the animal
    /// comes back into sight.
    /// </summary>
    protected void SetTrigger(AnimatorName trigger)
    {
        if (IsUsable)
            CharAnimator!.SetTrigger(trigger);
    }

    /// <summary>
    /// Withdraws a trigger that no transition has used yet. It has the same condition as SetTrigger
    /// and so has no effect on an inactive model.
    /// </summary>
    protected void ResetTrigger(AnimatorName trigger)
    {
        if (IsUsable)
            CharAnimator!.ResetTrigger(trigger);
    }

    /// <summary>
    /// Flags and integers are both stored through SetFloat: true becomes 1 and false becomes 0.
    /// Conditions in the controllers have to compare with these numbers.
    /// </summary>
    protected void SetBool(AnimatorName parameter, bool value) => SetFloat(parameter, value ? 1 : 0);

    protected void SetInteger(AnimatorName parameter, int value) => SetFloat(parameter, value);

    protected void SetFloat(AnimatorName parameter, float value)
    {
        // Checks only that the animator exists, not IsUsable. Values set while the animal is out
        // of sight are kept and apply when it returns, for example to choose between moving and
        // swimming.
        if (CharAnimator.Exists())
            CharAnimator.SetFloat(parameter, value);
    }
}
