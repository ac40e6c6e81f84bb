/*
 * Pulls a path tight through gates by narrowing a wedge from the last corner, the apex. Begin
 * clears the gates and sets the path to fill, Pass appends gates in walking order, and End scans
 * them and adds the bends.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Navigation;

/// <summary>The funnel algorithm: finds the shortest path through a row of gates, like a string pulled tight.</summary>
internal sealed class Funnel
{
    private readonly List<(Vector2 Left, Vector2 Right)> _gates = [];
    private NavigationPath _path = null!;
    private Vector2 _start;

    public void Begin(Vector2 start, NavigationPath path)
    {
        _gates.Clear();
        (_start, _path) = (start, path);
    }

    /// <summary>Adds a gate; left and right are as seen when walking through it.</summary>
    public void Pass(Vector2 left, Vector2 right) => _gates.Add((left, right));

    public void End(Vector2 target)
    {
        // The target becomes a gate without width, so the scan also finds the bends just before
        // it.
        _gates.Add((target, target));
        var apex = _start;
        var (left, right) = (apex, apex);
        var (leftGate, rightGate) = (-1, -1);
        for (var i = 0; i < _gates.Count; i++)
        {
            var gate = _gates[i];
            if (Exact.Cross(right - apex, gate.Right - apex) >= 0)
            {
                // A side still at the apex takes any point; otherwise the point must stay right of
                // the left side.
                if (apex == right || Exact.Cross(left - apex, gate.Right - apex) < 0)
                {
                    (right, rightGate) = (gate.Right, i);
                }
                else
                {
                    (apex, i) = (left, leftGate);
                    // The right point crossed the left side, so the path bends here. The scan
                    // resumes behind that corner's gate: leftGate 2 continues with i = 3.
                    _path.Add(apex);
                    (left, right, rightGate) = (apex, apex, leftGate);
                    continue;
                }
            }

            if (Exact.Cross(left - apex, gate.Left - apex) > 0)
                continue;

            if (apex == left || Exact.Cross(right - apex, gate.Left - apex) > 0)
            {
                (left, leftGate) = (gate.Left, i);
                continue;
            }

            (apex, i) = (right, rightGate);
            _path.Add(apex);
            (left, right, leftGate) = (apex, apex, rightGate);
        }
    }
}
