/*
 * Runs the special as a routine that hides the weapon, plays the leap state and dust twice, half a
 * second apart, and shows the weapon again after the second wait, about one second after the
 * start.
 */
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the kangaroo: it leaps twice, and the ground shakes each time.</summary>
public sealed partial class KangarooRenderer : CharacterMinionRenderer
{
    private const int Leaps = 2;
    private const float SecondsOfLeap = 0.5f;

    [Field] private CameraShakeData? _camShakeData;

    /// <summary>Dust at each take-off.</summary>
    [Field] private PooledParticleSystem? _dust;

    public override void ShowSpecialAnim(SpecialProperties properties) => StartRoutine(Leap(properties.IsLocalPlayer));

    private IEnumerable<Wait> Leap(bool isLocalPlayer)
    {
        WeaponObj.SetActive(false);
        for (var leap = 0; leap < Leaps; leap++)
        {
            PlayState(SpecialParam, SpecialLayerIndex);
            _dust.Begin();
            // The camera shakes only for the local player's own leaps, and only if shake data is
            // assigned.
            if (isLocalPlayer && _camShakeData.Exists())
                _camShakeData.Play(Transform);

            yield return Wait.Seconds(SecondsOfLeap);
        }

        WeaponObj.SetActive(true);
    }
}
