/*
 * Checks the waves that a komodo's renderer draws over the ground during its special, without a
 * match. The constructor builds the animal from its assets and lets two frames pass; the tests
 * then begin the special and watch the wave object frame by frame. Progress reads how far the wave
 * has swept from the values given to its material.
 */
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class KomodoTests : RuntimeTest
{
    private readonly CharacterRenderer _komodo;

    public KomodoTests()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var assets = Runtime.Get<AssetDatabase>();
        _komodo = CharacterRenderer.Create(assets.Load<Engine.Sculpting.Model>("Komodo")!, assets.Load<SceneObject>("KomodoRenderer"), new SceneObject("Player"));
        _komodo.Setup(character: null, view: null, withSound: false, firstSoundDisabled: false);
        Frames(2);
    }

    /// <summary>
    /// The same object serves for all the waves, so waves are told apart by their progress and not
    /// by counting objects.
    /// </summary>
    private GroundHint Wave => _komodo.Transform.FindDeep("Wave")!.SceneObject.GetComponent<GroundHint>()!;

    [Fact]
    public void Each_of_its_three_waves_sweeps_over_the_ground_from_the_start()
    {
        _komodo.BeginSpecial(new SpecialProperties(""));
        // Starting at 1 makes the first reading below it count as a wave. After that a wave is
        // counted whenever progress falls: readings of 0.1, 0.6 and 0.2 make two.
        var (waves, before) = (0, 1f);
        for (var i = 0; i < 120; i++)
        {
            Frames(1);
            // Frames without a wave leave the last progress as it was, so the next wave is still
            // recognised by its drop.
            if (!Wave.SceneObject.ActiveSelf)
                continue;

            var progress = Progress();
            waves += progress < before ? 1 : 0;
            before = progress;
        }

        Assert.Equal(3, waves);
        Assert.False(Wave.SceneObject.ActiveSelf);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_wave_follows_its_death_or_the_end_of_its_special(bool dies)
    {
        _komodo.BeginSpecial(new SpecialProperties(""));
        Frames(10);
        Assert.True(Wave.SceneObject.ActiveSelf);

        if (dies)
            _komodo.OnDeath();
        else
            _komodo.EndSpecialAnim(new SpecialProperties(""));

        for (var i = 0; i < 60; i++)
        {
            // The check comes before the first frame, so the wave must vanish within the call
            // itself and stay away for the 60 frames after it.
            Assert.False(Wave.SceneObject.ActiveSelf);
            Frames(1);
        }
    }

    private float Progress()
    {
        var values = new MaterialPropertyBlock();
        Wave.GetPropertyBlock(values);
        return values.GetVector(ShaderProperty.ToId("_Fill")).X;
    }
}
