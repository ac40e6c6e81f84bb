/*
 * Keeps in one place the strings by which the renderer addresses its animator and the parts of a
 * weapon. The AnimatorName values go to PlayState, SetInteger, SetFloat, SetBool and SetTrigger,
 * so their text has to match the controller's. A suffix does not tell the kind: HitParam and
 * SpecialParam are played as states. The plain strings are compared with clip events and renderer
 * names instead.
 */
using Engine.Animation;

namespace Game.Match.Animals;

/// <remarks>States and parameters that the controllers of all animals share.</remarks>
public partial class CharacterRenderer
{
    /// <summary>
    /// Looked for as a case-sensitive substring of renderer names, and used as a key of _returns,
    /// so the word must fit both.
    /// </summary>
    protected const string Arrow = "Arrow";
    protected const string Bow = "Bow";
    protected const string Bomb = "Bomb";
    protected const string Spear = "Spear";
    protected const string Shotgun = "Shotgun";

    /// <summary>
    /// HandleAnimationEvent cuts the prefix off: "HideArrow" becomes "Arrow", which _returns brings
    /// back after 0.5 seconds by default.
    /// </summary>
    protected const string HideArrow = HidePrefix + Arrow;
    protected const string HideBomb = HidePrefix + Bomb;
    protected const string HideSpear = HidePrefix + Spear;

    protected static readonly AnimatorName HorizontalParam = "Horizontal";
    protected static readonly AnimatorName VerticalParam = "Vertical";
    /// <summary>
    /// Follows the measured pace, held within 0.8 to 2 on land but 0.6 higher in water: a pace of 3
    /// gives 2 or 3.6.
    /// </summary>
    protected static readonly AnimatorName MoveMultiplierParam = "MoveMultiplier";
    protected static readonly AnimatorName MoveState = "Move";
    protected static readonly AnimatorName SwimState = "Swim";
    /// <summary>
    /// Played at time 1 on the shooting layer when the weapon changes, so that the last weapon's
    /// shot does not go on.
    /// </summary>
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

    protected static readonly AnimatorName SpecialParam = "SpecialStart";
    protected static readonly AnimatorName SpecialIdleParam = "SpecialIdle";
    protected static readonly AnimatorName EndSpecialParam = "SpecialEnd";
    protected static readonly AnimatorName EndSpecialTrigger = "EndSpecial";
    /// <summary>
    /// ShowSpecialStep sets it before it plays SpecialParam, so the state starts with the chosen
    /// movement.
    /// </summary>
    protected static readonly AnimatorName SpecialComplexityParam = "SpecialComplexity";
    protected static readonly AnimatorName SpecialMultiplierParam = "SpecialMultiplier";

    protected static readonly AnimatorName PassiveStartParam = "PassiveStart";
    protected static readonly AnimatorName PassiveIdleParam = "PassiveIdle";
    /// <summary>
    /// Played without a time, so that an ending already under way does not start over.
    /// </summary>
    protected static readonly AnimatorName PassiveEndParam = "PassiveEnd";
    protected static readonly AnimatorName PassiveEndTrigger = "EndPassive";
    protected static readonly AnimatorName PassiveComplexityParam = "PassiveComplexity";
    protected static readonly AnimatorName PassiveMultiplierParam = "PassiveMultiplier";

    protected static readonly AnimatorName DeathParam = "DeathStart";
    protected static readonly AnimatorName EndDeathTrigger = "EndDeath";
    protected static readonly AnimatorName VictoryParam = "VictoryStart";
    protected static readonly AnimatorName VictoryComplexityParam = "VictoryComplexity";
    protected static readonly AnimatorName ReactionStoreParam = "LobbyReactionTrigger";
    protected static readonly AnimatorName ReactionStoreAnimParam = "LobbyReaction";
    protected static readonly AnimatorName IdleStoreParam = "LobbyIdle";

    /// <summary>
    /// Indexed by CurrentWeaponIndex - 1: slot 3 plays ThirdWeaponParam, and 0, empty hands, must
    /// be turned away first. It has to stay below the four names, because static initializers run
    /// in textual order and it would otherwise copy unset values.
    /// </summary>
    private static readonly AnimatorName[] Shots = [FirstWeaponParam, SecondWeaponParam, ThirdWeaponParam, FourthWeaponParam];

    private const string HidePrefix = "Hide";
    private const string RightHandJoint = "HandR";
}
