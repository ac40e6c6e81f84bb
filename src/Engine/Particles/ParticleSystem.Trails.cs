/*
 * Keeps a ribbon behind particles and lets it fade after their death. A path belongs to a
 * particle's slot, to the loose list or to the spare stack: FollowTrails hands it out and extends
 * it, ReleaseTrail detaches it, and faded paths return to the stack for reuse.
 */
using System.Numerics;

namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    private readonly List<TrailPath> _looseTrails = [];
    private readonly Stack<TrailPath> _spareTrails = [];

    /// <summary>Ribbons whose particles are dead.</summary>
    internal List<TrailPath> LooseTrails => _looseTrails;

    /// <summary>Whether the points of ribbons are in world space instead of the space of the particles.</summary>
    internal bool HasWorldTrails => Trails.WorldSpace && Main.SimulationSpace == SimulationSpace.Local;

    private void FollowTrails(in ParticleSpace space)
    {
        // Runs backwards because entries are removed, and before the check below, so that loose
        // ribbons fade even when the module is off.
        for (var i = _looseTrails.Count - 1; i >= 0; i--)
        {
            if (_looseTrails[i].Forget(_total) > 1)
                continue;

            _spareTrails.Push(_looseTrails[i]);
            _looseTrails.RemoveAt(i);
        }

        if (!Trails.Enabled || Trails.Mode != ParticleTrailMode.PerParticle)
            return;

        for (var i = 0; i < Particles.Count; i++)
        {
            var trail = Particles.Trails[i];
            if (trail == null)
            {
                if (Particles.Draw(i, Roll.Trail) >= Trails.Ratio)
                    continue;

                Particles.Trails[i] = trail = _spareTrails.TryPop(out var spare) ? spare : new TrailPath();
                // A spare path may still hold the course of its former particle.
                trail.Clear();
            }

            // The curve gives a share of the particle's lifetime: 0.5 of 4 s is 2 s, times the
            // size if that is set.
            trail.Life = Particles.Evaluate(Trails.Lifetime, i, Roll.Trail) * Particles.Lifetimes[i] * (Trails.SizeAffectsLifetime ? Particles.Sizes[i].X : 1);
            trail.Width = Trails.SizeAffectsWidth ? Particles.Sizes[i].X : 1;
            trail.Color = (Trails.InheritParticleColor ? Particles.Colors[i] : Color.White) * Particles.Evaluate(Trails.ColorOverLifetime, i, Roll.Trail);
            trail.Forget(_total);
            trail.Follow(HasWorldTrails ? Vector3.Transform(Particles.Positions[i], space.ToWorld) : Particles.Positions[i], _total, Trails.MinVertexDistance);
        }
    }

    /// <summary>Detaches a dead particle's ribbon, which then fades out, or removes it at once if the settings say so.</summary>
    private void ReleaseTrail(int i)
    {
        if (Particles.Trails[i] is not { } trail)
            return;

        // Emptying the slot keeps the path from being released twice.
        Particles.Trails[i] = null;
        if (Trails.DieWithParticles || !Trails.Enabled)
            _spareTrails.Push(trail);
        else
            _looseTrails.Add(trail);
    }

    /// <summary>
    /// Skips the fading and makes the paths available again at once.
    /// </summary>
    private void ClearLooseTrails()
    {
        foreach (var trail in _looseTrails)
            _spareTrails.Push(trail);

        _looseTrails.Clear();
    }
}
