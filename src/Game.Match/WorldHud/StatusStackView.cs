/*
 * Grows a pool of marks cloned from one template on demand, and toggles them so that only those
 * with an index below the stack count are active.
 */
using System.Numerics;
using Engine.Ui;

namespace Game.Match.WorldHud;

/// <summary>Shows the number of stacks of a status by as many marks.</summary>
public sealed partial class StatusStackView : Behaviour
{
    [Field] private Image _stackTemplate = null!;
    [Field] private float _animationTime = 0.25f;
    [Field] private float _animationScale = 1.8f;

    private readonly List<Image> _marks = [];

    public void SetStacks(int count)
    {
        for (var i = _marks.Count; i < count; i++)
            _marks.Add(_stackTemplate.SceneObject.Instantiate(SceneObject).GetComponent<Image>()!);

        for (var i = 0; i < _marks.Count; i++)
        {
            var isShown = i < count;
            // Marks already in the wanted state are skipped, so a rise from 1 to 3 does not replay
            // the first one's pop.
            if (_marks[i].SceneObject.ActiveSelf == isShown)
                continue;

            _marks[i].SceneObject.SetActive(isShown);
            if (!isShown)
                continue;

            _marks[i].Transform.LocalScale = new Vector3(_animationScale);
            _marks[i].Transform.TweenScale(1, _animationTime);
        }
    }
}
