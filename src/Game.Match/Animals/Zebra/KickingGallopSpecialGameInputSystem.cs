/*
 * After the base logic, hands the numbers of the special from the input data to the zebra's
 * KickingGallopController. Away from the server, Execute only stores them and works out the kick's
 * direction and centre.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the zebra's special. Its player's own client predicts it.</summary>
[Starts(SkillSubCategory.KickingGallop)]
public sealed class KickingGallopSpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (PlayerObject.GetComponent<KickingGallopController>() is { } kick)
        {
            kick.Execute(
                Data.Get<short>(NetworkDataType.Damage),
                Data.Get<byte>(NetworkDataType.Knockback),
                Data.Get<float>(NetworkDataType.Radius),
                Data.Get<byte>(NetworkDataType.Dash),
                WholeTicksOf(NetworkDataType.Duration));
        }
    }
}
