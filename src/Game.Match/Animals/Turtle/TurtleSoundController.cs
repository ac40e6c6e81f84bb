using Game.Match.Health;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the turtle. When it is hit in its shell, the shell rings instead of the turtle crying out.</summary>
[Voice("turtle")]
public sealed class TurtleSoundController : CharacterSoundController
{
    private bool _isInShell;

    public override void StartSpecial(SpecialProperties properties)
    {
        _isInShell = true;
        base.StartSpecial(properties);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        _isInShell = false;
        base.StopSpecial(properties);
    }

    public override void OnReceiveHit(HitData hit)
    {
        if (_isInShell)
            PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        else
            base.OnReceiveHit(hit);
    }
}
