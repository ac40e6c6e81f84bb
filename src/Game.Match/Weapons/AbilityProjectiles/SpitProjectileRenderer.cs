namespace Game.Match.Weapons;

/// <summary>Spittle, which flies as high as the mouth that it comes from.</summary>
public sealed partial class SpitProjectileRenderer : BaseAbilityProjectileRenderer
{
    private const float Height = 1;

    protected override AbilitySystemProjectileProperties Aim(AbilitySystemProjectileProperties properties) => properties with
    {
        InitialPosition = properties.InitialPosition with { Y = Height },
        FinalPosition = properties.FinalPosition with { Y = Height },
    };
}
