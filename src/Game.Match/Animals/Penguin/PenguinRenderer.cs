/*
 * Shows the slide with an animation, particles and crawling footsteps, and hides the weapon
 * meanwhile. ShowSpecialAnim and EndSpecialAnim enclose the slide and share _isSliding as a guard,
 * so a repeated start or an end without a start does nothing. The weapon comes back only after a
 * delay, through a routine that checks the flag again.
 */
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the penguin: it slides on its belly with its weapon put away.</summary>
public sealed partial class PenguinRenderer : CharacterRenderer
{
    private const string Slide = "Slide";
    private const float SecondsToTakeWeapon = 0.75f;

    [Field] private PooledParticleSystem? _slide;
    [Field] private float _waterYOffset = 0.3f;

    private bool _isSliding;

    public override float WaterYOffset => _waterYOffset;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Slide || _isSliding)
            return;

        _isSliding = true;
        ForceFollowPlayerRotation = true;
        WeaponObj.SetActive(false);
        // An end trigger left over from an earlier slide could otherwise end the new animation at
        // once.
        ResetTrigger(EndSpecialTrigger);
        PlayState(SpecialParam, SpecialLayerIndex);
        _slide.Begin();
        Crawl(true);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != Slide || !_isSliding)
            return;

        _isSliding = false;
        ForceFollowPlayerRotation = false;
        SetTrigger(EndSpecialTrigger);
        _slide.End();
        Crawl(false);
        StartRoutine(TakeWeapon());
    }

    public override void ResetState()
    {
        base.ResetState();
        _isSliding = false;
        _slide.End();
        Crawl(false);
    }

    /// <summary>Continues the slide's animation when the penguin becomes visible again.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        // Enters the idle state directly, so the start of the slide is not played a second time.
        if (_isSliding)
            PlayState(SpecialIdleParam, SpecialLayerIndex);
    }

    private void Crawl(bool crawls)
    {
        if (Particles.Exists())
            Particles.UpdateFootSteps(crawls ? BipedCrawlerState.Crawling : BipedCrawlerState.Walking);
    }

    private IEnumerable<Wait> TakeWeapon()
    {
        yield return Wait.Seconds(SecondsToTakeWeapon);
        // If a new slide began within the 0.75 seconds, the weapon must stay hidden.
        if (!_isSliding)
            Weapons.ShowWeaponObjectAnimated(0);
    }
}
