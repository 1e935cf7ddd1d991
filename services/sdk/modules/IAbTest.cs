/*
 * Declares what A/B tests exchange: an experiment's variant with its state, and a callback that
 * gets the old and the new data together.
 */
namespace Zell.Vantor;

public interface IAbTest : IVantorModule;

public enum AbTestExperimentDataState
{
    /// <summary>
    /// Being zero, this is the state of a default AbTestExperimentData.
    /// </summary>
    VANTOR_AB_TEST_EXPERIMENT_DATA_STATE_INVALID = 0,
    VANTOR_AB_TEST_EXPERIMENT_DATA_STATE_INITIAL = 1,
    VANTOR_AB_TEST_EXPERIMENT_DATA_STATE_FETCHED = 2,
}

/// <summary>Which variant of an experiment the player gets.</summary>
public readonly record struct AbTestExperimentData(uint caseNum, int version, AbTestExperimentDataState state, BlittableBoolean isExposedToUser);

public delegate void AbTestDataChangedCallback(string experimentName, AbTestExperimentData oldData, AbTestExperimentData newData);
